#include "services/rewarded/RewardedManager.h"

#include "engine/base/Log.h"
#include "engine/net/Reachability.h"

#include <utility>

namespace services {

using platform::AdState;

void RewardedManager::GetReward(const RewardRequest& request, RewardCallback callback) {
    const auto* item = _settings->GetItemByKey(request.Key);
    if (!item) {
        auto fault = std::make_shared<core::MessageFallbackData>(
            "[Rewarded] reward key \"" + request.Key + "\" not exist in settings");
        engine::Log().Warning(fault->Message);
        if (callback) callback({.State = RewardedState::Error, .Fallback = std::move(fault)});
        return;
    }
    _now = std::make_shared<Request>(Request{
        request, std::move(callback), {_settings, item}, _freeKeys.contains(item->Key), Phase::Offered});
    if (request.Count < 1) _now->Count = item->CountRewards;
    if (item->ShowPopup) return OpenPopup(OpenReason::show_popup);
    _analytics.StartWithoutPopup();
    ShowReward();
}

void RewardedManager::Abort() {
    const auto aborted = _now;
    aborted->Callback = {};
    aborted->Popup = {};
    _asked = _owed = {};
    OnAborted.Raise();
    aborted->Phase = Phase::Over;
}

void RewardedManager::SetFreeStatus(const std::string& rewardKey, bool isFree) {
    if (isFree) {
        _freeKeys.insert(rewardKey);
    } else {
        _freeKeys.erase(rewardKey);
    }
}

bool RewardedManager::IsReachable() const {
    return !engine::IsOffline();
}

bool RewardedManager::NeedForceAttempt() const {
    return _setup.ConfigController.GetConfigValue("immediate_cash_attempt", 0) == 1;
}

void RewardedManager::OpenPopup(OpenReason reason) {
    _now->Reason = reason;
    const bool isOpen = _setup.UiAdapter.OpenPopup(
        {.SortingOrder = _now->SortingOrder, .IsTitleEnabled = _now->Item->IsTitleEnabled});
    if (!isOpen) InvokeFinallyDone();
}

void RewardedManager::ShowReward(platform::AdCallback popup) {
    _now->Popup = std::move(popup);
    if (_now->IsFree) return ForceComplete(RewardOutcome::Earned);
    auto& states = _setup.Ads.RewardedStateChanged;
    states.RemoveAll(*this);
    states.Add(*this, &RewardedManager::OnRewardedState);
    _now->Phase = Phase::Watching;
    if (!_setup.Ads.ShowRewardedVideo(_now->Item->Placement)) OnRewardedState(AdState::noads);
}

void RewardedManager::ShowBySpecial(platform::AdCallback popup) {
    _now->Popup = std::move(popup);
    ForceComplete(RewardOutcome::EarnedBySpecialButton);
}

void RewardedManager::GiveAfterFailedTries() {
    _now->Phase = Phase::Earned;
    Pay(*_now, {.IsFreeAfter = true}, RewardOutcome::Earned);
}

void RewardedManager::OnRewardedState(AdState state) {
    if (state == AdState::completed) {
        const auto owed = std::exchange(_owed, {});
        if (!owed) return;
        if (owed->Phase != Phase::Over) owed->Phase = Phase::Watched;
        TellPopup(*owed, state);
        Pay(*owed, {}, RewardOutcome::Earned);
        // Some videos pay only after they were closed. The offer ends then.
        if (!_setup.Ads.IsRewardedShown()) OnRewardedState(AdState::closed);
        return;
    }
    const bool isWatching = _now->Phase == Phase::Watching;
    if (isWatching && state == AdState::showing) _asked = _now;
    if (state == AdState::showing && !_owed) _owed = _asked;
    if (state == AdState::shown && _asked) _owed = std::exchange(_asked, {});
    if (isWatching && state == AdState::shown) {
        TellPopup(*_now, state);
        Report({RewardedState::ShownAd});
    } else if (isWatching && state == AdState::noads) {
        _now->Phase = Phase::Offered;
        OnNoAds();
    } else if (state == AdState::closed && (isWatching || _now->Phase == Phase::Watched)) {
        _now->Phase = isWatching ? Phase::Offered : Phase::Earned;
        FinishVideo();
    }
}

void RewardedManager::OnNoAds() {
    if (_now->Popup) return TellPopup(*_now, AdState::noads);
    if (_now->Item->FreeAfter != 1) return OpenPopup(OpenReason::no_ads);
    GiveAfterFailedTries();
    InvokeFinallyDone();
}

void RewardedManager::ForceComplete(RewardOutcome outcome) {
    _now->Phase = Phase::Earned;
    TellPopup(*_now, AdState::completed);
    Pay(*_now, {.IsFreeKey = _now->IsFree}, outcome);
    FinishVideo();
}

void RewardedManager::FinishVideo() {
    Report({RewardedState::ClosedAd});
    if (_now->Popup) {
        TellPopup(*_now, AdState::closed);  // the request ends when the popup closes
    } else {
        InvokeFinallyDone();
    }
}

void RewardedManager::Pay(const Request& request, RewardedAdditionalData additional, RewardOutcome outcome) {
    if (request.Phase != Phase::Over) _analytics.SendPopupStatus(*request.Item, outcome);
    const bool isSpecial = outcome == RewardOutcome::EarnedBySpecialButton;
    TellCaller(request,
        {.State = RewardedState::CompletedAd,
            .RewardCount = isSpecial ? request.Item->SpecialCountReward : request.Count,
            .AdditionalData = additional});
}

void RewardedManager::InvokeFinallyDone() {
    if (_now->Phase == Phase::Over) return;
    const bool isMissed = _now->Phase == Phase::Offered || _now->Phase == Phase::Watching;
    if (isMissed) _analytics.SendPopupStatus(*_now->Item, RewardOutcome::Missed);
    _now->Phase = Phase::Over;
    const auto state = _now->Fault ? RewardedState::Error : RewardedState::FinallyDone;
    TellCaller(*_now, {.State = state, .Fallback = _now->Fault});
}

void RewardedManager::InvokeError(std::shared_ptr<const core::IFallbackData> fault) {
    _now->Fault = std::move(fault);
    OnPopupClose();
}

void RewardedManager::Report(const RewardReport& report) {
    if (_now->Phase != Phase::Over) TellCaller(*_now, report);
}

// The callbacks are copied before they are called, because they may cancel the request or start the next one.

void RewardedManager::TellPopup(const Request& request, AdState state) {
    if (const auto popup = request.Popup) popup(state);
}

void RewardedManager::TellCaller(const Request& request, const RewardReport& report) {
    if (const auto callback = request.Callback) callback(report);
}

}  // namespace services
