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
    bool IsProcessingRequest() const { return _now->Phase != Phase::Over; }

    /// A free reward is given without a video.
    void SetFreeStatus(const std::string& rewardKey, bool isFree);

    // ---- For the popup
    const services::RewardedItem& RewardedItem() const { return *_now->Item; }
    int WaitSeconds() const { return _settings->WaitSeconds; }
    OpenReason Reason() const { return _now->Reason; }
    int CountRewards() const { return _now->Count; }
    const std::string& CountRewardsFormatted() const { return _now->CountFormatted; }  // empty: the number
    bool IsFree() const { return _now->IsFree; }
    bool IsRewardedReady() const { return _setup.Ads.IsRewardedReady(_now->Item->Placement); }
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

    void SendAnalyticsPopupOpen() { _analytics.SendPopupOpen(RewardedItem(), Reason(), IsRewardedReady()); }
    void SendAnalyticsPopupAction(AnalyticsAction action) {
        _analytics.SendPopupAction(RewardedItem(), action, IsRewardedReady());
    }

private:
    enum class Phase {
        Offered,   // no video was asked for, or it has left without paying
        Watching,  // from the wish for a video on
        Watched,   // the video has paid and is still open
        Earned,
        Over  // the last state was reported
    };
    struct Request : RewardRequest {
        RewardCallback Callback;
        const services::RewardedItem* Item = nullptr;
        bool IsFree = false;
        RewardedManager::Phase Phase = Phase::Over;
        OpenReason Reason = OpenReason::show_popup;
        platform::AdCallback Popup = {};  // none: the video was asked for directly
    };

    void OpenPopup(OpenReason reason);
    void OnRewardedState(platform::AdState state);
    void OnNoAds();
    void ForceComplete(RewardOutcome outcome);
    void FinishVideo();
    void Pay(const Request& request, RewardedAdditionalData additional, RewardOutcome outcome);
    void Report(const RewardReport& report);
    static void TellPopup(const Request& request, platform::AdState state);
    static void TellCaller(const Request& request, const RewardReport& report);

    RewardedManagerSetup _setup;
    std::shared_ptr<const RewardedManagerSettings> _settings;
    std::set<std::string> _freeKeys;
    RewardedAnalytics _analytics;
    std::shared_ptr<Request> _now = std::make_shared<Request>();
    /// Whose video hasn't paid yet. It may do so later than anybody waits, until the next one is on the
    /// screen.
    std::shared_ptr<Request> _owed;
};

}  // namespace services
