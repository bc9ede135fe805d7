#include "core/runtime/SafeAreaAnchors.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/device/Device.h"

namespace core {

void SafeAreaAnchors::OnStart() {
    UpdateSafeArea();
    engine::Device().Resized.Add(*this, &SafeAreaAnchors::UpdateSafeArea);
}

void SafeAreaAnchors::UpdateSafeArea() {
    const engine::Box area = ScreenUtils::ScaledSafeArea({1, 1});
    engine::Rect& rect = *Get<engine::Rect>();
    rect.Anchors = {{0, area.Y}, {1, area.Y + area.Height}};
    rect.Pos = rect.SizeDelta = {0, 0};
}

}  // namespace core
