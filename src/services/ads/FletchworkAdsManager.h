#pragma once

#include "core/container/Service.h"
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
class FletchworkAdsManager final : public core::ServiceAs<platform::AdsManager,
                                       platform::IConfigController,
                                       gameplay::GameProfileManager> {
public:
    using ServiceAs::ServiceAs;

    using AdsManager::ShowInterstitial;
    void ShowInterstitial(const std::string& placement, platform::AdCallback callback) override;

private:
    void Start(platform::IConfigController& config, gameplay::GameProfileManager& profile) override;
    bool IntersEnabledAfterDelay();

    const platform::IConfigController* _config = nullptr;
    const gameplay::GameProfileManager* _profile = nullptr;
    bool _areIntersUnlocked = false;  // from then on to the end of this run
};

}  // namespace services
