#include "platform/ads/AdsProviderAndroid.h"

#include "platform/native/AndroidInvoker.h"
#include "platform/native/QuellDispatcher.h"
#include "platform/native/StateMessage.h"

namespace platform {

namespace {

template <class R = void, class... A>
R Call(const char* method, const A&... arguments) {
    return AndroidInvoker::CallStatic<R>(AndroidModule::Ads, method, arguments...);
}

struct Methods {
    const char* Enable;
    const char* Disable;
    const char* IsReady;
    const char* Show;
};
constexpr std::array<Methods, 3> methods = {{
    {"EnableBanner", "DisableBanner", nullptr, nullptr},
    {"EnableInterstitial", "DisableInterstitial", "IsInterstitialReady", "ShowInterstitial"},
    {"EnableRewarded", "DisableRewarded", "IsRewardedCached", "ShowRewarded"},
}};

}  // namespace

void AdsProviderAndroid::Initialize() {
    const auto follow = [this]<class State>(const char* message, engine::Event<State>& event) {
        NativeMessages().Follow(*this, message, [&event](const std::string& data) {
            if (const auto state = ReadState<State>(data)) event.Raise(*state);
        });
    };
    NativeMessages().Follow(*this, "VASdkInitialized", [this](const std::string&) { OnReady(); });
    follow("VAInterstitialStateChanged", InterstitialStateChanged);
    follow("VARewardedStateChanged", RewardedStateChanged);
    follow("VCrossPromoCallbackChanged", CrossPromoStateChanged);
    Call("AdsInit", R"({"logs":False})");
}

void AdsProviderAndroid::OnReady() {
    _isReady = true;
    Initialized.Raise();
    if (_bannerHeight) SetBannerHeight(*_bannerHeight);
}

void AdsProviderAndroid::SetIsEnabled(AdKind kind, bool value) {
    const auto index = static_cast<std::size_t>(kind);
    if (_isEnabled[index] == value) return;
    _isEnabled[index] = value;
    if (kind != AdKind::CrossPromo) {
        Call(value ? methods[index].Enable : methods[index].Disable);
    } else if (!_isCrossPromoStarted) {
        _isCrossPromoStarted = true;
        AndroidInvoker::CallStatic(AndroidModule::CrossPromo, "CrossPromoInit");
    }
}

bool AdsProviderAndroid::IsReady(AdKind kind, const std::string& placement) const {
    return Call<bool>(methods[static_cast<std::size_t>(kind)].IsReady, placement);
}

bool AdsProviderAndroid::Show(AdKind kind, const std::string& placement) {
    if (kind == AdKind::CrossPromo) {
        return AndroidInvoker::CallStatic<bool>(AndroidModule::CrossPromo, "CrossPromoShow");
    }
    return Call<bool>(methods[static_cast<std::size_t>(kind)].Show, placement);
}

void AdsProviderAndroid::ShowBanner(QuellBannerPosition position, const std::string& placement, int insetPx) {
    Call("ShowBanner", placement, position == QuellBannerPosition::top ? "TOP" : "BOTTOM", insetPx);
}

void AdsProviderAndroid::HideBanner() {
    Call("HideBanner");
}

int AdsProviderAndroid::GetBannerHeight() const {
    if (_bannerHeight) return *_bannerHeight;
    return _isReady ? Call<int>("GetBannerHeight") : 0;
}

void AdsProviderAndroid::SetBannerHeight(int pixels) {
    // The plugin answers with the nearest height that it has a banner for.
    _bannerHeight = _isReady ? Call<int>("GetBannerHeight", pixels) : pixels;
}

void AdsProviderAndroid::SetLevelAttempt(int attempt) {
    Call("SetLevelAttempt", attempt);
}

void AdsProviderAndroid::SetAdFreeMark(bool value) {
    Call("SetAdFreeMark", value);
}

void AdsProviderAndroid::TrackUserAction() {
    Call("TrackUserAction");
}

void AdsProviderAndroid::ShowMaxMediationDebugger() {
    Call("ShowMaxMediationDebugger");
}

}  // namespace platform
