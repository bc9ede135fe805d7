#include "screens/win/WinScreenLayout.h"

#include "core/runtime/ScreenUtils.h"

namespace screens {

void WinScreenLayoutElementGamePreviewArea::Fields(
    WinScreenLayoutElementGamePreviewArea& self, engine::Visitor& visit) {
    visit("safeArea", self._safeArea);
    visit("minHeightPhone", self._minHeightPhone);
    visit("maxHeightPhone", self._maxHeightPhone);
    visit("safeAreaHeightRatio", self._safeAreaHeightRatio);
}

engine::LayoutWishes WinScreenLayoutElementGamePreviewArea::Wishes(engine::Axis axis) {
    if (axis == engine::Axis::Horizontal) return {};
    if (!core::ScreenUtils::IsTablet()) {
        // Before it lands the board is 1.78 times as large, and must fit the screen then, too.
        const bool isNarrow = _safeArea->Width() < 360;
        return {.Min = _minHeightPhone, .Preferred = isNarrow ? _minHeightPhone : _maxHeightPhone};
    }
    const float height = _safeArea->Height() * _safeAreaHeightRatio;
    return {.Min = height, .Preferred = height};
}

void WinScreenBackgroundController::Fields(WinScreenBackgroundController& self, engine::Visitor& visit) {
    visit("center", self._center);
}

void WinScreenBackgroundController::OnLate(float) {
    const engine::Box box = Get<engine::Rect>()->Box();
    const float middle = GetNode().ToLocal(_center->GetNode().ToWorld(_center->Box().Center())).Y;
    auto& gradient = *Get<ui::Gradient>();
    float& position = gradient.Stops.at(1).Position;
    const float wanted = box.Height > 0 ? engine::Clamp01((middle - box.Y) / box.Height) : 0;
    if (position == wanted) return;
    position = wanted;
    gradient.SetDirty();
}

}  // namespace screens
