#include "screens/game/BesideSheet.h"

namespace screens {

void BesideSheet::OnResized() {
    constexpr float booster = 176;  // the width of a booster, in units
    const engine::Vec2 window = _window->Size();
    if (window.X < window.Y) return;  // in an upright window the boosters are below the sheet
    auto& boosters = *Get<engine::Row>();
    boosters.Spacing = (window.X + _sheet->Width()) / 2 - booster;
    engine::RectOf(GetNode()).SetWidth(boosters.Spacing + 2 * booster);
}

}  // namespace screens
