#pragma once

#include "platform/ads/AdsManager.h"

namespace gameplay {
class GameProfileManager;
}
namespace platform {
class IConfigController;
}

namespace services {

/// The game's ads. New players see no interstitials before they have played for some time: as long as the
/// remote value "inter_start_delay" says, in minutes.
class FletchworkAdsManager final : public platform::AdsManager {
public:
    using Dependencies = core::DependsOn<platform::IConfigController, gameplay::GameProfileManager>;

    FletchworkAdsManager(const platform::IConfigController& config,
        const gameplay::GameProfileManager& profile,
        std::unique_ptr<platform::IAdsScreenRotator> screenRotator = {})
        : AdsManager(std::move(screenRotator)), _config(config), _profile(profile) {}

    using AdsManager::ShowInterstitial;
    void ShowInterstitial(const std::string& placement, platform::AdCallback callback) override;

private:
    bool IntersEnabledAfterDelay();

    const platform::IConfigController& _config;
    const gameplay::GameProfileManager& _profile;
    bool _areIntersUnlocked = false;  // from then on to the end of this run
};

}  // namespace services
