#include "services/ads/FletchworkAdsManager.h"

#include "gameplay/records/GameProfileManager.h"
#include "platform/config/IConfigController.h"

#include <utility>

namespace services {

void FletchworkAdsManager::Start(platform::IConfigController& config, gameplay::GameProfileManager& profile) {
    _config = &config;
    _profile = &profile;
    AdsManager::OnInitialize();
}

void FletchworkAdsManager::ShowInterstitial(const std::string& placement, platform::AdCallback callback) {
    if (IsInitialized() && IntersEnabledAfterDelay()) {
        AdsManager::ShowInterstitial(placement, std::move(callback));
    } else if (callback) {
        callback(platform::AdState::noads);
    }
}

bool FletchworkAdsManager::IntersEnabledAfterDelay() {
    constexpr std::uint32_t usualMinutes = 20;
    if (!_areIntersUnlocked && _profile) {  // no profile: this service hasn't started yet
        _areIntersUnlocked =
            _profile->TotalPlayMinutes() >= _config->GetConfigValue("inter_start_delay", usualMinutes);
    }
    return _areIntersUnlocked;
}

}  // namespace services
