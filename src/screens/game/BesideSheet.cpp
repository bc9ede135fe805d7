#include "screens/game/BesideSheet.h"

namespace screens {

void BesideSheet::OnResized() {
    constexpr float booster = 176;  // the width of a booster, in units
    const engine::Vec2 window = Get<engine::Rect>()->Size();
    if (window.X < window.Y) return;  // in an upright window the boosters are below the sheet
    _boosters->Spacing = (window.X + _sheet->Width()) / 2 - booster;
    engine::RectOf(_boosters->GetNode()).SetWidth(_boosters->Spacing + 2 * booster);
}

}  // namespace screens
