#include "gallery/ui/BarsGallery.h"

#include "engine/scene/Node.h"

#include <cstddef>

namespace gallery {

void BarsGallery::Fields(engine::Visitor& visit) {
    VISIT(_bars, _bar);
}

void BarsGallery::OnCreate() {
    const auto& buttons = engine::NamesOf<ui::NavBarButtonType>();
    for (std::size_t next = 1; next < buttons.size();) {  // the first value of the enum is no button
        auto& bar = *engine::Instantiate(*_bar, _bars.Get()).Get<ui::NavBarController>();
        std::vector<ui::NavBarButtonType> left, right;
        for (auto* side : {&left, &right}) {
            for (int i = 0; i < 2 && next < buttons.size(); ++i) side->push_back(buttons[next++].Value);
        }
        bar.SetButtons(left, right);
        const auto show = [&bar](ui::NavBarButtonType type) {
            bar.SetTitleText(std::string(engine::NameOf(type)));
        };
        show(left.front());
        bar.Subscribe(show);
    }
}

}  // namespace gallery
