#pragma once

#include "core/runtime/FallbackData.h"
#include "engine/base/Event.h"
#include "platform/ads/IAdsManager.h"
#include "platform/config/IConfigController.h"
#include "services/rewarded/IRewardedUiAdapter.h"
#include "services/rewarded/RewardedAnalytics.h"

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>

namespace services {

/// What happens to a request, in this order. With a popup, the video's three may come several times.
enum class RewardedState {
    PopupShown,
    ShownAd,
    CompletedAd,  // the reward is earned
    ClosedAd,
    ClosedPopup,
    FinallyDone,
    Error  // the only report then
};

struct RewardedAdditionalData {
    bool IsFreeKey = false;    // no video was asked for
    bool IsFreeAfter = false;  // there was no video, several times
};

struct RewardReport {
    RewardedState State;
    int RewardCount = 0;                                    // for CompletedAd
    RewardedAdditionalData AdditionalData;                  // for CompletedAd
    std::shared_ptr<const core::IFallbackData> Fallback{};  // for Error
};
using RewardCallback = std::function<void(const RewardReport&)>;

struct RewardRequest {
    std::string Key;                  // of an item in the settings
    int Count = 0;                    // below 1: as many as the item gives
    std::string CountFormatted;       // shown in place of the number
    std::optional<int> SortingOrder;  // of a popup over something with an order of its own
};

struct RewardedManagerSetup {
    platform::IAdsManager& Ads;
    platform::IConfigController& ConfigController;
    IRewardedUiAdapter& UiAdapter;
};

/// Lets the player earn a reward by watching a video: at once, or after a popup that offers it. Without a
/// video a popup lets the player try again. One request at a time: the next one takes the place of the last.
/// Whoever watches a video to its end is paid what it was for, also when the request has given up on it by
/// then or another one has taken its place.
class RewardedManager final : public engine::Tracked {
public:
    RewardedManager(
        const RewardedManagerSetup& setup, std::shared_ptr<const RewardedManagerSettings> settings)
        : _setup(setup), _settings(std::move(settings)) {}

    void GetReward(const RewardRequest& request, RewardCallback callback);
    /// Nothing more is reported, and an open popup closes.
    void Abort();
    engine::Event<> OnAborted;

    /// A free reward is given without a video.
    void SetFreeStatus(const std::string& rewardKey, bool isFree);

    // ---- For the popup
    const services::RewardedItem& RewardedItem() const { return *_item; }
    int WaitSeconds() const { return _settings->WaitSeconds; }
    OpenReason Reason() const { return _reason; }
    int CountRewards() const { return _countRewards; }
    const std::string& CountRewardsFormatted() const { return _countRewardsFormatted; }  // empty: the number
    bool IsFree() const { return _isFree; }
    bool IsRewardedReady() const { return _setup.Ads.IsRewardedReady(_item->Placement); }
    bool IsReachable() const;
    /// Whether a popup that found no video tries again by itself.
    bool NeedForceAttempt() const;

    /// The popup hears of the video's states, `noads` among them. Without a callback the request is over with
    /// the video.
    void ShowReward(platform::AdCallback popup = {});
    void ShowBySpecial(platform::AdCallback popup);
    void GiveAfterFailedTries();

    void InvokePopupShown() { Report({RewardedState::PopupShown}); }
    void InvokePopupClosed() { Report({RewardedState::ClosedPopup}); }
    void InvokeFinallyDone();
    void OnPopupClose() { _setup.UiAdapter.PopupClose(); }

    void SendAnalyticsPopupOpen() { _analytics.SendPopupOpen(*_item, _reason, IsRewardedReady()); }
    void SendAnalyticsPopupAction(AnalyticsAction action) {
        _analytics.SendPopupAction(*_item, action, IsRewardedReady());
    }

private:
    void OpenPopup(OpenReason reason);
    void OnRewardedState(platform::AdState state);
    void OnNoAds();
    void ForceComplete();
    void FinishVideo();
    void InvokeCompleted(RewardedAdditionalData additional);
    void TellPopup(platform::AdState state);
    void Report(const RewardReport& report);

    RewardedManagerSetup _setup;
    std::shared_ptr<const RewardedManagerSettings> _settings;
    std::set<std::string> _freeKeys;
    RewardedAnalytics _analytics;
    std::function<void()> _payEarlier;  // for the last request's video, until the next one is on the screen

    // ---- The present request
    const services::RewardedItem* _item = nullptr;
    RewardCallback _callback;
    OpenReason _reason = OpenReason::show_popup;
    int _countRewards = 0;
    std::string _countRewardsFormatted;
    std::optional<int> _sortingOrder;
    bool _isFree = false;
    platform::AdCallback _popup;  // none: the video was asked for directly
    bool _isAborted = false;
    bool _isOver = false;      // the last state was reported
    bool _isWatching = false;  // the request waits for its video
    bool _isOwed = false;      // a video was asked for and hasn't paid. It may come later than anybody waits
    bool _isAccepted = false;  // the reward was given
    bool _isSpecial = false;   // by the popup's other button
};

}  // namespace services
