#include "services/ads/OnProgressInterManager.h"

#include "core/container/ProjectContext.h"
#include "platform/native/IQuellAppController.h"
#include "services/Constants.h"
#include "services/ads/OnProgressInterShowSettingsProvider.h"

#include <string>
#include <utility>

namespace services {

using platform::AdState;
using platform::CrossPromoState;

OnProgressInterManager::OnProgressInterManager() : _timer([](unsigned flags) { return flags != 0; }, 1) {}

void OnProgressInterManager::Start(
    platform::IQuellAppController& app, OnProgressInterShowSettingsProvider& settings) {
    _settings = &settings;
    app.EngineFocusChanged.Add(*this, [this](bool hasFocus) {
        SetTimerFreezeFlag(OnProgressInterFreezeFlags::ApplicationNotFocused, !hasFocus);
    });
    core::ProjectContext::AddCallback<platform::IAdsManager>(
        *this, [this](platform::IAdsManager& ads) { Follow(ads); });
    SetInitialized();
}

void OnProgressInterManager::Follow(platform::IAdsManager& ads) {
    _ads = &ads;
    ads.InterstitialStateChanged.Add(*this, &OnProgressInterManager::OnInterstitialState);
    ads.RewardedStateChanged.Add(*this, [this](AdState state) {
        if (state == AdState::shown) SetTimerFreezeFlag(OnProgressInterFreezeFlags::AdsShown, true);
        if (state == AdState::closed) OnAdClosed(_settings->ActiveSettings().RewardedAffectsInterval);
    });
    ads.CrossPromoStateChanged.Add(*this, [this](CrossPromoState state) {
        if (state == CrossPromoState::shown) SetTimerFreezeFlag(OnProgressInterFreezeFlags::AdsShown, true);
        if (state == CrossPromoState::closed) {
            OnAdClosed(_settings->ActiveSettings().CrossPromoAffectsInterval);
        }
    });
}

void OnProgressInterManager::SetTimerFreezeFlag(OnProgressInterFreezeFlags flag, bool isSet) {
    const auto bit = static_cast<unsigned>(flag);
    const unsigned flags = _timer.FreezeStateData();
    _timer.SetFreezeStateData(isSet ? flags | bit : flags & ~bit);
}

void OnProgressInterManager::TryShowInterOnProgress(std::function<void()> onComplete) {
    // The callback of an ad that is still coming isn't replaced, because its caller waits for it.
    if (!_ads || _onComplete ||
        _timer.Time() <= static_cast<float>(_settings->ActiveSettings().ShowInterval)) {
        if (onComplete) onComplete();
        return;
    }
    using namespace Constants::AdsPlacements;
    _onComplete = std::move(onComplete);
    const std::string placement(GameOnProgressInterstitial);
    const bool isReady = _ads->IsInterstitialReady(placement);
    _ads->ShowInterstitial(isReady ? placement : std::string(GameOnProgressIsReadyFalseInterstitial),
        engine::Guard(*this, [this](AdState state) { OnInterstitialState(state); }));
}

void OnProgressInterManager::OnInterstitialState(AdState state) {
    if (state == AdState::shown) {
        SetTimerFreezeFlag(OnProgressInterFreezeFlags::AdsShown, true);
    } else if (state == AdState::closed) {
        OnAdClosed(_onComplete || _settings->ActiveSettings().AllIntersAffectsInterval);
        Complete();
    } else if (state == AdState::noads) {
        Complete();
    }
}

void OnProgressInterManager::OnAdClosed(bool isCountedAnew) {
    SetTimerFreezeFlag(OnProgressInterFreezeFlags::AdsShown, false);
    if (isCountedAnew) _timer.Reset(true);
}

void OnProgressInterManager::Complete() {
    if (const auto onComplete = std::exchange(_onComplete, {})) onComplete();
}

}  // namespace services
