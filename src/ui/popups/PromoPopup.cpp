#include "ui/popups/PromoPopup.h"

#include <utility>

namespace ui {

void PromoPopup::Take(PromoPopupData data) {
    constexpr float roomForPicture = 220;  // units above the title for a picture that is in the background
    // What the last invitation had painted must go first: it stands among the parts that `Fill` puts in
    // order, and its colors would be searched in the new package.
    if (_background) engine::Destroy(*_background);
    Paint({}, 0);
    Fill(std::move(data.Popup));
    const bool isColored = !data.Gradient.empty();
    PutContentFirst(isColored);
    if (isColored && !Popup().Content) {
        ContentFrame().SetActive(true);
        ContentFrame().GetOrAdd<engine::Column>().Padding.Top = roomForPicture;
    }
    Paint(std::move(data.Gradient), data.GradientAngle);
    if (data.Background) _background = PutBehind(*data.Background);
}

}  // namespace ui
