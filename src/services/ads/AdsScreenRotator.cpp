#include "services/ads/AdsScreenRotator.h"

#include "core/runtime/CoreDeviceOrientationManager.h"
#include "engine/device/Device.h"
#include "engine/scene/Scenes.h"

namespace services {

void AdsScreenRotator::BeforeShowCall() {
    engine::Device().AllowOrientations({});
}

void AdsScreenRotator::OnAdsStateChanged(platform::AdState state) {
    if (state != platform::AdState::closed && state != platform::AdState::noads) return;
    if (auto* orientation = engine::FindFirst<core::CoreDeviceOrientationManager>()) orientation->Apply();
}

}  // namespace services
