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

/// The states of a request for a reward, in this order. With a popup the three states of the video may come
/// several times.
enum class RewardedState {
    PopupShown,
    ShownAd,
    CompletedAd,  // the player has earned the reward
    ClosedAd,
    ClosedPopup,
    FinallyDone,
    Error  // takes the place of `FinallyDone`; an unknown reward reports nothing else
};

struct RewardedAdditionalData {
    bool IsFreeKey = false;    // the reward was free, so no video was requested
    bool IsFreeAfter = false;  // the reward was given because several attempts found no video
};

struct RewardReport {
    RewardedState State;
    int RewardCount = 0;                                    // for CompletedAd
    RewardedAdditionalData AdditionalData;                  // for CompletedAd
    std::shared_ptr<const core::IFallbackData> Fallback{};  // for Error
};
using RewardCallback = std::function<void(const RewardReport&)>;

struct RewardRequest {
    std::string Key;                  // the id of a reward in the settings
    int Count = 0;                    // the number of rewards; below 1: the number in the settings
    std::string CountFormatted;       // a text that is shown instead of the number
    std::optional<int> SortingOrder;  // the order of the popup's canvas, if the window below has one, too
};

struct RewardedManagerSetup {
    platform::IAdsManager& Ads;
    platform::IConfigController& ConfigController;
    IRewardedUiAdapter& UiAdapter;
};

/// Gives the player a reward for watching a video: at once, or after a popup that offers it. If there is no
/// video, a popup lets the player try again. There is one request at a time: a new one replaces the last. A
/// player who has watched a video to its end always gets its reward, even if the request has ended or was
/// replaced meanwhile.
class RewardedManager final : public engine::Tracked {
public:
    RewardedManager(
        const RewardedManagerSetup& setup, std::shared_ptr<const RewardedManagerSettings> settings)
        : _setup(setup), _settings(std::move(settings)) {}

    void GetReward(const RewardRequest& request, RewardCallback callback);
    /// Cancels the request: nothing more is reported, and an open popup closes.
    void Abort();
    engine::Event<> OnAborted;
    bool IsProcessingRequest() const { return _now->Phase != Phase::Over; }

    /// Replaces the list of rewards. A request that has begun keeps its reward as it was.
    void SetSettings(std::shared_ptr<const RewardedManagerSettings> settings) {
        _settings = std::move(settings);
    }
    /// A free reward is given without a video.
    void SetFreeStatus(const std::string& rewardKey, bool isFree);

    // ---- For the popup
    const services::RewardedItem& RewardedItem() const { return *_now->Item; }
    int WaitSeconds() const { return _settings->WaitSeconds; }
    OpenReason Reason() const { return _now->Reason; }
    int CountRewards() const { return _now->Count; }
    // A text that is shown instead of the number of rewards. Empty: the number is shown.
    const std::string& CountRewardsFormatted() const { return _now->CountFormatted; }
    bool IsFree() const { return _now->IsFree; }
    bool IsRewardedReady() const { return _setup.Ads.IsRewardedReady(_now->Item->Placement); }
    bool IsReachable() const;
    /// Whether a popup that found no video tries again by itself.
    bool NeedForceAttempt() const;

    /// Opens the video. `popup` is called with each state of the video, also with `noads` if there is none.
    /// Without this callback the request ends with the video.
    void ShowReward(platform::AdCallback popup = {});
    void ShowBySpecial(platform::AdCallback popup);
    void GiveAfterFailedTries();

    void InvokePopupShown() { Report({RewardedState::PopupShown}); }
    void InvokePopupClosed() { Report({RewardedState::ClosedPopup}); }
    void InvokeFinallyDone();
    /// Closes the popup and ends its request with a fault, for special buttons. The caller gets
    /// `RewardedState::Error` when the popup has closed.
    void InvokeError(std::shared_ptr<const core::IFallbackData> fault);
    void OnPopupClose() { _setup.UiAdapter.PopupClose(); }
    void OnPopupBack() { _setup.UiAdapter.PopupBack(); }
    void OnPopupCrossClick() { _setup.UiAdapter.PopupCrossClick(); }

    void SendAnalyticsPopupOpen() { _analytics.SendPopupOpen(RewardedItem(), Reason(), IsRewardedReady()); }
    void SendAnalyticsPopupAction(AnalyticsAction action) {
        _analytics.SendPopupAction(RewardedItem(), action, IsRewardedReady());
    }

private:
    enum class Phase {
        Offered,   // no video was requested, or it ended without a reward
        Watching,  // from the request for a video on
        Watched,   // the reward is earned, but the video is still open
        Earned,
        Over  // the last state was reported
    };
    struct Request : RewardRequest {
        RewardCallback Callback;
        std::shared_ptr<const services::RewardedItem> Item;  // keeps the list that it is from
        bool IsFree = false;
        RewardedManager::Phase Phase = Phase::Over;
        OpenReason Reason = OpenReason::show_popup;
        platform::AdCallback Popup = {};  // none: the video was requested without a popup
        std::shared_ptr<const core::IFallbackData> Fault = {};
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
    /// The request whose video hasn't given its reward yet. That may happen late, at any time until the next
    /// video opens.
    std::shared_ptr<Request> _owed;
    std::shared_ptr<Request> _asked;  // the request whose video opens next, perhaps after its end
};

}  // namespace services
