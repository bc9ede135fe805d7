#include "engine/layout/CanvasScaler.h"

#include "engine/device/Device.h"

#include <algorithm>

namespace engine {

namespace {
constexpr float WorldHeight = 10;  // the height that the main camera shows
}

void CanvasScaler::Fields(Visitor& visit) {
    VISIT(_reference);
}

void CanvasScaler::SetReference(Vec2 reference) {
    _reference = reference;
    Apply();
}

float CanvasScaler::PixelsPerUnit() const {
    if (_reference.X <= 0 || _reference.Y <= 0) return Device().Scale();
    const Vec2 fitting = Device().Size() / _reference;
    return std::min(fitting.X, fitting.Y);
}

void CanvasScaler::OnCreate() {
    Device().Resized.Add(*this, &CanvasScaler::Apply);
}

void CanvasScaler::Apply() {
    if (!Effective()) return;
    const Vec2 units = Device().Size() / PixelsPerUnit();
    Rect& rect = *Get<Rect>();
    rect.Anchors = {};
    rect.Pivot = {0.5f, 0.5f};
    rect.Pos = {};
    rect.SizeDelta = units;
    const float scale = WorldHeight / units.Y;
    GetNode().Scale = {scale, scale};
}

}  // namespace engine
