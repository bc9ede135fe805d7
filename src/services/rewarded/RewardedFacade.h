#pragma once

#include "core/container/Service.h"
#include "services/rewarded/RewardedManager.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace gameplay {
class UserProfileManager;
}

namespace services {

/// The result of a request for a reward.
struct RewardRequestCompletionData {
    bool AdCompleted = false;                                // the player has earned the reward
    RewardedState FinishState = RewardedState::FinallyDone;  // or Error
    int RewardsCount = 0;
    RewardedAdditionalData AdditionalData;
    std::shared_ptr<const core::IFallbackData> FallbackData;  // the fault, for `Error`
};

using AdCompletedCallback = std::function<void(int rewardCount, const RewardedAdditionalData&)>;
using RequestCompletedCallback = std::function<void(const RewardRequestCompletionData&)>;

/// Rewards for watching a video: hints and second chances. They are free for players without ads.
///   rewarded.GetReward("game_hint", {}, [this](const auto& result) { if (result.AdCompleted) ... });
///
/// There is one request at a time. The first callback is called when the player has earned the reward,
/// perhaps while the video is still open. The second one is called when the video is closed and the game can
/// go on.
class RewardedFacade final : public core::Service<platform::IConfigController, gameplay::UserProfileManager> {
public:
    /// `settings` has the rewards. `uiAdapter` opens the windows that offer them.
    RewardedFacade(std::shared_ptr<const RewardedManagerSettings> settings,
        std::unique_ptr<IRewardedUiAdapter> uiAdapter);

    /// Replaces the list of rewards, for example with one from a server. A request that has begun keeps its
    /// reward as it was.
    void SetSettings(std::shared_ptr<const RewardedManagerSettings> settings);

    /// Starts a request for a reward. While another request is in progress, this call does nothing, and its
    /// callbacks aren't called. `sortingOrder` is that of the popup's canvas, if the window below has one,
    /// too.
    void GetReward(const std::string& rewardKey,
        AdCompletedCallback adCompleted,
        RequestCompletedCallback requestCompleted,
        std::optional<int> sortingOrder = {});
    /// Closes an open popup. The callbacks of this request aren't called any more.
    void Abort() { _manager->Abort(); }
    bool IsProcessingRequest() const { return _manager->IsProcessingRequest(); }

    /// For the popup, and for requests that choose the number of rewards.
    services::RewardedManager& RewardedManager() const { return *_manager; }

private:
    void Start(platform::IConfigController& config, gameplay::UserProfileManager& user) override;
    void OnAdsEnabledChanged(bool isAdsEnabled);

    std::shared_ptr<const RewardedManagerSettings> _settings;
    const gameplay::UserProfileManager* _user = nullptr;
    std::unique_ptr<IRewardedUiAdapter> _uiAdapter;
    std::unique_ptr<services::RewardedManager> _manager;
};

}  // namespace services
