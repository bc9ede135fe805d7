#include "platform/ads/AdsManager.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/device/Device.h"
#include "platform/native/AndroidInvoker.h"
#include "platform/native/QuellDispatcher.h"
#include "platform/native/StateMessage.h"

#include <cmath>
#include <utility>

namespace platform {

namespace {

// The longest times without a message from the ads plugin, in seconds. They are counted by the game's own
// time, which stops while the device shows something else.
constexpr float LongestOpening = 10;
constexpr float LongestAdSilence = 90;   // between two messages while an ad is open
constexpr float LongestFarewell = 0.5f;  // between `noads`, which says that no ad opens, and `closed`

template <class R = void, class... A>
R CallAds(const char* method, const A&... arguments) {
    return AndroidInvoker::CallStatic<R>(AndroidModule::Ads, method, arguments...);
}

struct AdMethods {
    const char* Enable;
    const char* Disable;
    const char* IsReady;
    const char* Show;
};
constexpr std::array<AdMethods, 3> MethodsOf = {{
    {"EnableBanner", "DisableBanner", nullptr, nullptr},
    {"EnableInterstitial", "DisableInterstitial", "IsInterstitialReady", "ShowInterstitial"},
    {"EnableRewarded", "DisableRewarded", "IsRewardedCached", "ShowRewarded"},
}};

}  // namespace

void AdsManager::OnInitialize() {
    const auto follow = [this]<class State>(const char* message, Screen<State>& screen) {
        NativeMessages().Follow(*this, message, [this, &screen](const std::string& data) {
            if (const auto state = ReadState<State>(data)) OnStateChanged(screen, *state);
        });
    };
    NativeMessages().Follow(*this, "VASdkInitialized", [this](const std::string&) { OnPluginReady(); });
    follow("VAInterstitialStateChanged", _interstitial);
    follow("VARewardedStateChanged", _rewarded);
    follow("VCrossPromoCallbackChanged", _crossPromo);
    CallAds("AdsInit", R"({"logs":False})");
}

void AdsManager::OnPluginReady() {
    if (IsInitialized()) return;
    for (const AdKind kind : {AdKind::Banner, AdKind::Interstitial, AdKind::Rewarded, AdKind::CrossPromo}) {
        if (IsWanted(kind)) Switch(kind);
    }
    SetInitialized();
    if (const auto show = std::exchange(_plannedBanner, {})) show();
    if (_bannerHeight) SetBannerHeight(*_bannerHeight);
}

void AdsManager::SetIsEnabled(AdKind kind, bool value) {
    const bool wasWanted = std::exchange(_isWanted[static_cast<std::size_t>(kind)], value);
    if (wasWanted != value && IsInitialized()) Switch(kind);
}

void AdsManager::Switch(AdKind kind) {
    if (kind != AdKind::CrossPromo) {
        const AdMethods& methods = MethodsOf[static_cast<std::size_t>(kind)];
        CallAds(IsWanted(kind) ? methods.Enable : methods.Disable);
    } else if (!std::exchange(_isCrossPromoStarted, true)) {
        AndroidInvoker::CallStatic(AndroidModule::CrossPromo, "CrossPromoInit");
    }
}

template <class State>
bool AdsManager::Show(Screen<State>& screen, const std::string& placement) {
    if (!IsEnabled(screen.Kind)) return false;
    const bool isCrossPromo = screen.Kind == AdKind::CrossPromo;
    if (_screenRotator && !isCrossPromo) _screenRotator->BeforeShowCall();
    const bool isAccepted =
        isCrossPromo ? AndroidInvoker::CallStatic<bool>(AndroidModule::CrossPromo, "CrossPromoShow")
                     : CallAds<bool>(MethodsOf[static_cast<std::size_t>(screen.Kind)].Show, placement);
    if (!isAccepted) {
        TellRotator(State{});  // the first state of `AdState` and of `CrossPromoState` means "no ad"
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
    constexpr auto refused = State{};  // the first state of `AdState` and of `CrossPromoState` means "no ad"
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
        const float longest = state == State::showing ? LongestOpening
                              : state == noAds        ? LongestFarewell
                                                      : LongestAdSilence;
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
    return IsEnabled(kind) && CallAds<bool>(MethodsOf[static_cast<std::size_t>(kind)].IsReady, placement);
}

void AdsManager::ShowInterstitial(const std::string& placement, AdCallback callback) {
    ShowFor(_interstitial, placement, std::move(callback));
}

bool AdsManager::ShowInterstitial(const std::string& placement) {
    return Show(_interstitial, placement);
}

void IAdsManager::After(
    const std::string& placement, const engine::Tracked& owner, std::function<void()> next) {
    // The ad reports `noads` and then `closed`, but `next` must run only once. Each report may reach another
    // copy of the callback, so all copies share `next`.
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
    CallAds("ShowBanner", placement, position == QuellBannerPosition::top ? "TOP" : "BOTTOM", insetPx);
    BannerShowHideCall.Raise(true);
}

void AdsManager::HideBanner() {
    _isBannerShown = false;
    _plannedBanner = {};
    if (!IsInitialized()) return;
    CallAds("HideBanner");
    BannerShowHideCall.Raise(false);
}

void AdsManager::SetBannerNormalizedRect(const engine::Box& area) {
    // The banner's height is rounded to whole pixels. An exact half is rounded to the even number.
    SetBannerHeight(static_cast<int>(std::nearbyint(area.Height * engine::Device().Size().Y)));
}

int AdsManager::GetBannerHeight() const {
    if (_bannerHeight) return *_bannerHeight;
    return IsInitialized() ? CallAds<int>("GetBannerHeight") : 0;
}

void AdsManager::SetBannerHeight(int pixels) {
    // The plugin returns the nearest height for which it has a banner.
    _bannerHeight = IsInitialized() ? CallAds<int>("GetBannerHeight", pixels) : pixels;
}

void AdsManager::SetLevelAttempt(int attempt) {
    CallAds("SetLevelAttempt", attempt);
}

void AdsManager::SetAdFreeMark(bool value) {
    CallAds("SetAdFreeMark", value);
}

void AdsManager::TrackUserAction() {
    CallAds("TrackUserAction");
}

void AdsManager::ShowMaxMediationDebugger() {
    CallAds("ShowMaxMediationDebugger");
}

}  // namespace platform
