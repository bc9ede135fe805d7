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

/// The game's ads. New players see no interstitials during their first minutes of play. The remote value
/// "inter_start_delay" says how many.
class FletchworkAdsManager final : public core::ServiceAs<platform::AdsManager,
                                       platform::IConfigController,
                                       gameplay::GameProfileManager> {
public:
    using AdsManager::ShowInterstitial;
    void ShowInterstitial(const std::string& placement, platform::AdCallback callback) override;
    /// Whether the player has played long enough to see interstitials.
    bool IntersEnabledAfterDelay();

private:
    void Start(platform::IConfigController& config, gameplay::GameProfileManager& profile) override;

    const platform::IConfigController* _config = nullptr;
    const gameplay::GameProfileManager* _profile = nullptr;
    bool _areIntersUnlocked = false;  // once true, it stays so until the game ends
};

}  // namespace services
