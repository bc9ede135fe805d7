#pragma once

#include "core/container/Service.h"
#include "services/rewarded/RewardedManager.h"

#include <functional>
#include <memory>
#include <string>

namespace gameplay {
class UserProfileManager;
}

namespace services {

/// How a request for a reward ended.
struct RewardRequestCompletionData {
    bool AdCompleted = false;                                // the reward was earned
    RewardedState FinishState = RewardedState::FinallyDone;  // or Error
    int RewardsCount = 0;
    RewardedAdditionalData AdditionalData;
    std::shared_ptr<const core::IFallbackData> FallbackData;  // why it failed, for Error
};

using AdCompletedCallback = std::function<void(int rewardCount, const RewardedAdditionalData&)>;
using RequestCompletedCallback = std::function<void(const RewardRequestCompletionData&)>;

/// Rewards for watching a video: hints and second chances. They are free for players without ads.
///   rewarded.GetReward("game_hint", {}, [this](const auto& result) { if (result.AdCompleted) ... });
///
/// One request at a time. The first callback comes when the reward is earned, perhaps while the video is
/// still open; the second one when all is over and the game can go on.
class RewardedFacade final : public core::Service<platform::IConfigController, gameplay::UserProfileManager> {
public:
    /// The rewards, and the windows that offer them.
    RewardedFacade(std::shared_ptr<const RewardedManagerSettings> settings,
        std::unique_ptr<IRewardedUiAdapter> uiAdapter);

    /// Does nothing, and calls nobody back, while another request is in progress.
    void GetReward(const std::string& rewardKey,
        AdCompletedCallback adCompleted,
        RequestCompletedCallback requestCompleted);
    /// Closes an open popup. The callbacks of the request won't be called any more.
    void Abort() { _manager->Abort(); }
    /// The popup with what was won fades out. Whoever has the reward shows it from there on: the middle of
    /// its picture, in the world.
    engine::Event<engine::Vec2> RewardLeaves;
    bool IsProcessingRequest() const { return _manager->IsProcessingRequest(); }

    /// For requests with a count or a place of their own, and for the popup.
    services::RewardedManager& RewardedManager() const { return *_manager; }

private:
    void Start(platform::IConfigController& config, gameplay::UserProfileManager& user) override;
    void OnAdsEnabledChanged(bool isAdsEnabled);

    std::shared_ptr<const RewardedManagerSettings> _settings;
    std::unique_ptr<IRewardedUiAdapter> _uiAdapter;
    std::unique_ptr<services::RewardedManager> _manager;
};

}  // namespace services
