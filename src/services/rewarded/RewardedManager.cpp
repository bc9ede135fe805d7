#include "services/rewarded/RewardedManager.h"

#include "engine/base/Log.h"
#include "engine/net/Reachability.h"

#include <utility>

namespace services {

using platform::AdState;

void RewardedManager::GetReward(const RewardRequest& request, RewardCallback callback) {
    if (std::exchange(_isOwed, false)) {
        const RewardReport earned{.State = RewardedState::CompletedAd, .RewardCount = _countRewards};
        _payEarlier = [earned, earlier = std::move(_callback)] {
            if (earlier) earlier(earned);
        };
    }
    _callback = std::move(callback);
    _popup = {};
    _isAborted = _isOver = _isWatching = false;
    _isAccepted = false;
    _isSpecial = false;
    const auto* item = _settings->GetItemByKey(request.Key);
    if (!item) {
        auto fault = std::make_shared<core::MessageFallbackData>(
            "[Rewarded] reward key \"" + request.Key + "\" not exist in settings");
        engine::Log().Warning(fault->Message);
        return Report({.State = RewardedState::Error, .Fallback = std::move(fault)});
    }
    _item = item;
    _countRewards = request.Count >= 1 ? request.Count : item->CountRewards;
    _countRewardsFormatted = request.CountFormatted;
    _sortingOrder = request.SortingOrder;
    _isFree = _freeKeys.contains(item->Key);
    if (item->ShowPopup) return OpenPopup(OpenReason::show_popup);
    _analytics.StartWithoutPopup();
    ShowReward();
}

void RewardedManager::Abort() {
    _isAborted = true;
    _isOwed = false;
    _payEarlier = {};
    _callback = {};
    _popup = {};
    _setup.Ads.RewardedStateChanged.RemoveAll(*this);
    OnAborted.Raise();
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
    _reason = reason;
    const bool isOpen =
        _setup.UiAdapter.OpenPopup({.SortingOrder = _sortingOrder, .IsTitleEnabled = _item->IsTitleEnabled});
    if (!isOpen) InvokeFinallyDone();
}

void RewardedManager::ShowReward(platform::AdCallback popup) {
    _popup = std::move(popup);
    _isAccepted = false;
    _isSpecial = false;
    if (_isFree) return ForceComplete();
    auto& states = _setup.Ads.RewardedStateChanged;
    states.RemoveAll(*this);
    states.Add(*this, &RewardedManager::OnRewardedState);
    _isWatching = true;
    if (!_setup.Ads.ShowRewardedVideo(_item->Placement)) OnRewardedState(AdState::noads);
}

void RewardedManager::ShowBySpecial(platform::AdCallback popup) {
    _popup = std::move(popup);
    _isSpecial = true;
    ForceComplete();
}

void RewardedManager::GiveAfterFailedTries() {
    _isSpecial = false;
    InvokeCompleted({.IsFreeAfter = true});
}

void RewardedManager::OnRewardedState(AdState state) {
    if (_isAborted) return;  // by somebody who heard of this state first
    if (state == AdState::showing && _isWatching) _isOwed = true;
    if (state == AdState::shown && _isWatching) _payEarlier = {};
    if (state == AdState::completed) {
        if (const auto pay = std::exchange(_payEarlier, {})) return pay();
        if (!std::exchange(_isOwed, false)) return;
        _isWatching = true;
        TellPopup(state);
        return InvokeCompleted({.IsFreeKey = _isFree});
    }
    if (!_isWatching) return;
    if (state == AdState::shown) {
        TellPopup(state);
        Report({RewardedState::ShownAd});
    } else if (state == AdState::noads || state == AdState::closed) {
        _isWatching = false;
        state == AdState::noads ? OnNoAds() : FinishVideo();
    }
}

void RewardedManager::OnNoAds() {
    if (_popup) return TellPopup(AdState::noads);
    if (_item->FreeAfter != 1) return OpenPopup(OpenReason::no_ads);
    GiveAfterFailedTries();
    InvokeFinallyDone();
}

void RewardedManager::ForceComplete() {
    TellPopup(AdState::completed);
    InvokeCompleted({.IsFreeKey = _isFree});
    FinishVideo();
}

void RewardedManager::FinishVideo() {
    Report({RewardedState::ClosedAd});
    if (_isAborted) return;
    if (_popup) {
        TellPopup(AdState::closed);  // the request ends when the popup closes
    } else {
        InvokeFinallyDone();
    }
}

void RewardedManager::InvokeCompleted(RewardedAdditionalData additional) {
    _isAccepted = true;
    _analytics.SendPopupStatus(
        *_item, _isSpecial ? RewardOutcome::EarnedBySpecialButton : RewardOutcome::Earned);
    Report({.State = RewardedState::CompletedAd,
        .RewardCount = _isSpecial ? _item->SpecialCountReward : _countRewards,
        .AdditionalData = additional});
}

void RewardedManager::InvokeFinallyDone() {
    if (!_isAccepted) _analytics.SendPopupStatus(*_item, RewardOutcome::Missed);
    Report({RewardedState::FinallyDone});
}

void RewardedManager::TellPopup(AdState state) {
    if (const auto popup = _popup) popup(state);
}

void RewardedManager::Report(const RewardReport& report) {
    if (_isOver && report.State != RewardedState::CompletedAd) return;
    _isOver = report.State == RewardedState::FinallyDone || report.State == RewardedState::Error || _isOver;
    if (const auto callback = _callback) callback(report);
}

}  // namespace services
