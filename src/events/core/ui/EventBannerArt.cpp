#include "events/core/ui/EventBannerArt.h"

#include "engine/layout/Rect.h"

#include <algorithm>

namespace events {

void EventBannerArt::State::Fields(engine::Visitor& visit) {
    VISIT(Name, Look, ColorKey);
}

void EventBannerArt::Fields(engine::Visitor& visit) {
    VISIT(_type, _card, _usual, _states);
}

void EventBannerArt::Show(std::string_view state) {
    if (!_usualStops) _usualStops = _card->Stops;
    if (_look) engine::Destroy(*_look);
    const auto own = std::ranges::find(_states, state, &State::Name);
    const bool hasLook = own != _states.end() && own->Look;
    const bool hasColor = own != _states.end() && !own->ColorKey.empty();
    if (hasLook) {
        _look = engine::Instantiate(*own->Look, _usual->Parent());
        engine::RectOf(*_look).Fill();
    }
    _usual->SetActive(!hasLook);
    _card->SetStops(hasColor ? std::vector<ui::GradientStop>{{.Position = 0, .ColorKey = own->ColorKey},
                                   {.Position = 1, .ColorKey = own->ColorKey}}
                             : *_usualStops);
}

}  // namespace events
