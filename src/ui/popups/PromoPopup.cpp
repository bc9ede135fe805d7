#include "ui/popups/PromoPopup.h"

#include <utility>

namespace ui {

void PromoPopup::Take(PromoPopupData data) {
    Fill(std::move(data.Popup));
    PutContentFirst(!data.Gradient.empty());
    Paint(std::move(data.Gradient), data.GradientAngle);
    if (_background) engine::Destroy(*_background);
    if (data.Background) _background = PutBehind(*data.Background);
}

}  // namespace ui
