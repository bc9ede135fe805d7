#include "platform/ads/AdsManager.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/device/Device.h"

#include <cmath>
#include <utility>

namespace platform {

namespace {

// Seconds of the game's own time, which stands still while the device shows something else.
constexpr float longestOpening = 10;
constexpr float longestSilence = 90;     // of an ad that is open
constexpr float longestFarewell = 0.5f;  // after it was accepted, but none came

}  // namespace

void AdsManager::OnInitialize() {
    _provider.InterstitialStateChanged.Add(
        *this, [this](AdState state) { OnStateChanged(_interstitial, state); });
    _provider.RewardedStateChanged.Add(*this, [this](AdState state) { OnStateChanged(_rewarded, state); });
    _provider.CrossPromoStateChanged.Add(
        *this, [this](CrossPromoState state) { OnStateChanged(_crossPromo, state); });
    _provider.Initialized.Add(*this, &AdsManager::OnProviderInitialized);
    _provider.Initialize();
}

void AdsManager::OnProviderInitialized() {
    if (IsInitialized()) return;
    for (std::size_t i = 0; i < _plannedSwitches.size(); ++i) {
        if (_plannedSwitches[i]) _provider.SetIsEnabled(static_cast<AdKind>(i), *_plannedSwitches[i]);
    }
    SetInitialized();
    if (const auto show = std::exchange(_plannedBanner, {})) show();
}

void AdsManager::SetIsEnabled(AdKind kind, bool value) {
    if (IsInitialized()) return _provider.SetIsEnabled(kind, value);
    _plannedSwitches[static_cast<std::size_t>(kind)] = value;
}

template <class State>
bool AdsManager::Show(Screen<State>& screen, const std::string& placement) {
    if (!IsInitialized() || !IsEnabled(screen.Kind)) return false;
    if (_screenRotator && screen.Kind != AdKind::CrossPromo) _screenRotator->BeforeShowCall();
    if (!_provider.Show(screen.Kind, placement)) {
        TellRotator(State{});  // noads, noAds
        return false;
    }
    OnStateChanged(screen, State::showing);
    return true;
}

template <class State>
void AdsManager::ShowFor(
    Screen<State>& screen, const std::string& placement, std::function<void(State)> callback) {
    if (!screen.Callback) {
        screen.Callback = callback;
        if (Show(screen, placement)) return;
        screen.Callback = {};
    }
    constexpr auto refused = State{};  // noads, noAds
    if (callback) callback(refused);
}

template <class State>
void AdsManager::OnStateChanged(Screen<State>& screen, State state) {
    TellRotator(state);
    const auto callback = screen.Callback;
    if (state == State::showing || state == State::shown) {
        screen.IsShown = true;
    } else if (state == State::closed) {
        screen.IsShown = false;
        screen.Callback = {};
    }
    Kill(screen.Patience);
    if (screen.IsShown) {
        constexpr auto noAds = State{};
        const float longest = state == State::showing ? longestOpening
                              : state == noAds        ? longestFarewell
                                                      : longestSilence;
        screen.Patience = engine::After(*this, longest, [this, &screen] {
            OnStateChanged(screen, State::closed);
        }).Unscaled();
    }
    screen.StateChanged.Raise(state);
    if (callback) engine::Guarded("ad callback", [&] { callback(state); });
}

void AdsManager::TellRotator(AdState state) {
    if (_screenRotator) _screenRotator->OnAdsStateChanged(state);
}

bool AdsManager::IsInterstitialReady(const std::string& placement) const {
    return IsReady(AdKind::Interstitial, placement);
}

bool AdsManager::IsRewardedReady(const std::string& placement) const {
    return IsReady(AdKind::Rewarded, placement);
}

bool AdsManager::IsReady(AdKind kind, const std::string& placement) const {
    return IsInitialized() && IsEnabled(kind) && _provider.IsReady(kind, placement);
}

void AdsManager::ShowInterstitial(const std::string& placement, AdCallback callback) {
    ShowFor(_interstitial, placement, std::move(callback));
}

bool AdsManager::ShowInterstitial(const std::string& placement) {
    return Show(_interstitial, placement);
}

void IAdsManager::After(
    const std::string& placement, const engine::Tracked& owner, std::function<void()> next) {
    // Each state may come to a copy of the callback, and `closed` also follows `noads`.
    const auto once = std::make_shared<std::function<void()>>(std::move(next));
    ShowInterstitial(placement, engine::Guard(owner, [once](AdState state) {
        const bool isOver = state == AdState::closed || state == AdState::noads;
        if (const auto goOn = isOver ? std::exchange(*once, {}) : nullptr) goOn();
    }));
}

void AdsManager::ShowRewardedVideo(const std::string& placement, AdCallback callback) {
    ShowFor(_rewarded, placement, std::move(callback));
}

bool AdsManager::ShowRewardedVideo(const std::string& placement) {
    return Show(_rewarded, placement);
}

void AdsManager::ShowCrossPromo(CrossPromoCallback callback) {
    ShowFor(_crossPromo, {}, std::move(callback));
}

bool AdsManager::ShowCrossPromo() {
    return Show(_crossPromo, {});
}

void AdsManager::ShowBanner(QuellBannerPosition position, const std::string& placement) {
    const bool isInset = _isSafeAreaKept && position == QuellBannerPosition::bottom;
    ShowBanner(
        position, placement, isInset ? static_cast<int>(std::ceil(core::ScreenUtils::SafeArea().Y)) : 0);
}

void AdsManager::ShowBanner(QuellBannerPosition position, const std::string& placement, int insetPx) {
    if (!IsInitialized()) {
        _plannedBanner = [=, this] { ShowBanner(position, placement, insetPx); };
        return;
    }
    if (!IsEnabled(AdKind::Banner)) return;
    _isBannerShown = true;
    _provider.ShowBanner(position, placement, insetPx);
    BannerShowHideCall.Raise(true);
}

void AdsManager::HideBanner() {
    _isBannerShown = false;
    _plannedBanner = {};
    if (!IsInitialized()) return;
    _provider.HideBanner();
    BannerShowHideCall.Raise(false);
}

void AdsManager::SetBannerNormalizedRect(const engine::Box& area) {
    // Halves go to the even neighbour.
    _provider.SetBannerHeight(static_cast<int>(std::nearbyint(area.Height * engine::Device().Size().Y)));
}

}  // namespace platform
