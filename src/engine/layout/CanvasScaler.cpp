#include "engine/layout/CanvasScaler.h"

#include "engine/device/Device.h"

namespace engine {

namespace {
constexpr float WorldHeight = 10;  // the height that the main camera shows
}

void CanvasScaler::OnCreate() {
    Device().Resized.Add(*this, &CanvasScaler::Apply);
}

void CanvasScaler::Apply() {
    if (!Effective()) return;
    const Vec2 units = Device().Size() / Device().Scale();
    Rect& rect = *Get<Rect>();
    rect.Anchors = {};
    rect.Pivot = {0.5f, 0.5f};
    rect.Pos = {};
    rect.SizeDelta = units;
    const float scale = WorldHeight / units.Y;
    GetNode().Scale = {scale, scale};
}

}  // namespace engine
