#include "ui/windows/SafeAreas.h"

#include "core/runtime/ScreenUtils.h"

#include <algorithm>
#include <utility>

namespace ui {

void SafeAreaContent::Fields(engine::Visitor& visit) {
    VISIT(_manualApply, _ignoreTop, _ignoreBottom, _leastBottom);
}

void SafeAreaContent::Apply() {
    auto& rect = *Get<engine::Rect>();
    const engine::Vec2 full = rect.ParentSize();
    const engine::Box area = core::ScreenUtils::ScaledSafeArea(full);
    _lastArea = core::ScreenUtils::SafeArea();
    _lastSize = full;
    _bottom = area.Y;
    _top = full.Y - area.Height - area.Y;
    const float bottom = _ignoreBottom ? 0 : std::max(_bottom, _leastBottom.Value());
    const float top = _ignoreTop ? 0 : _top;
    rect.PinTo(engine::Edge::Bottom, bottom, full.Y - bottom - top);
    SetApplied();
}

void SafeAreaContent::OnStart() {
    if (!_manualApply) ApplyForce();
}

void SafeAreaContent::OnLate(float) {
    if (!IsApplied()) return;
    const bool isSame =
        _lastArea == core::ScreenUtils::SafeArea() && _lastSize == Get<engine::Rect>()->ParentSize();
    if (!isSame) Apply();
}

void SafeAreaBorders::Fields(engine::Visitor& visit) {
    VISIT(_fullScreen, _top, _bottom, _left, _right, _autoApply);
}

void SafeAreaBorders::Apply() {
    const engine::Rect* reference = _fullScreen.Get();
    if (!reference) return;
    const engine::Vec2 full = reference->Size();
    const engine::Box area = core::ScreenUtils::ScaledSafeArea(full);
    _lastArea = core::ScreenUtils::SafeArea();
    _lastSize = full;
    if (auto* top = _top.Get()) top->SetHeight(full.Y - area.Y - area.Height);
    if (auto* bottom = _bottom.Get()) bottom->SetHeight(area.Y);
    if (auto* left = _left.Get()) left->SetWidth(area.X);
    if (auto* right = _right.Get()) right->SetWidth(full.X - area.X - area.Width);
    SetApplied();
}

void SafeAreaBorders::OnStart() {
    if (_autoApply) ApplyForce();
}

void SafeAreaBorders::OnLate(float) {
    const engine::Rect* reference = _fullScreen.Get();
    if (!reference || !(IsApplied() || _autoApply)) return;
    const bool isSame = _lastArea == core::ScreenUtils::SafeArea() && _lastSize == reference->Size();
    if (!isSame) Apply();
}

void PercentOfParentHeight::Fields(engine::Visitor& visit) {
    VISIT(_percent, _safeArea, _changeOnLandscape, _percentOnLandscape);
}

void PercentOfParentHeight::OnStart() {
    if (_safeArea) _safeArea->Applied.Add(*this, &PercentOfParentHeight::Calculate);
    Calculate();
}

void PercentOfParentHeight::Calculate() {
    engine::Rect& rect = *Get<engine::Rect>();
    const bool isWide = _changeOnLandscape && core::ScreenUtils::IsLandscape();
    const float share = (isWide ? _percentOnLandscape : _percent) / 100;
    const engine::Rect* below = _safeArea && _safeArea->IsApplied() ? _safeArea->Bottom() : nullptr;
    const float place = (share - rect.Anchors.Min.Y) * rect.ParentSize().Y + (below ? below->Height() : 0);
    // Only a new place is written, so that an animation can move the node meanwhile.
    if (std::exchange(_place, place) != place) rect.Pos.Y = place;
}

}  // namespace ui
