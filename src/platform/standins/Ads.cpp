// Full-screen ads, the banner and the makers' own advertising, which uses the same screen.
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/device/Device.h"
#include "engine/layout/Rect.h"
#include "engine/run/Routine.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "platform/native/AndroidInvoker.h"
#include "platform/standins/FaultWatch.h"
#include "platform/standins/NativeScreen.h"
#include "platform/standins/StandIn.h"

#include <cmath>
#include <optional>

namespace platform::standins {

/// One kind of full-screen ad. Its answers decide what happens:
///   isReady, accepts   the plugin's answers to the game; true if they are missing
///   fills              false: the plugin accepts a request, but no ad opens
///   forgets            true: if no ad opens, the plugin doesn't report the end of the show either
///   seconds            length of the ad; a rewarded one can be left earlier, but then gives no reward
///   closes             true: the ad closes by itself after `seconds`, for scripts that don't tap
///   firstAfter         seconds without an ad at the beginning of a visit
///   pause              seconds without another ad after each ad
struct AdScreen {
    const char* Answers;  // the name of this kind of ad in the stand-in's answers and in analytics
    const char* Message;
    engine::KeyInCode<engine::Texts> TitleKey;
    const char* NoAd;  // the state that tells the game that there is no ad
    bool IsRewarded = false;
};
constexpr AdScreen InterstitialScreen{
    "interstitial", "VAInterstitialStateChanged", "native_ad"_text, "noads"};
constexpr AdScreen RewardedScreen{
    "rewarded", "VARewardedStateChanged", "native_ad_video"_text, "noads", true};
constexpr AdScreen CrossPromoScreen{
    "crossPromo", "VCrossPromoCallbackChanged", "native_ad_own_game"_text, "noAds"};

/// Shows one full-screen ad at a time. Its last state is always `closed`.
class FullScreenAds : public StandIn {
public:
    FullScreenAds() {
        engine::Device().Pause.Add(*this, [this](bool isPaused) {
            if (!isPaused) _cameAt = engine::Clock().Real();
        });
    }

protected:
    bool IsReady(const AdScreen& kind) const {
        return !_kind && !IsPausing(kind) && Answers()[kind.Answers]["isReady"].Bool(true);
    }
    bool Show(const AdScreen& kind, const std::string& placement) {
        const Json& answers = Answers()[kind.Answers];
        if (_kind || IsPausing(kind) || !answers["accepts"].Bool(true)) return false;
        _kind = &kind;
        _placement = placement;
        Later(answers["opensAfter"].Number(0.3), [this] {
            if (Answers()[_kind->Answers]["fills"].Bool(true)) return Open();
            TellGame(_kind->NoAd);
            const bool forgets = Answers()[_kind->Answers]["forgets"].Bool();
            if (forgets) {
                _kind = nullptr;
            } else {
                End();
            }
        });
        return true;
    }

private:
    bool IsPausing(const AdScreen& kind) const {
        const Json& answers = Answers()[kind.Answers];
        const double now = engine::Clock().Real();
        return now < _cameAt + answers["firstAfter"].Number() ||
               (_lastClosed && now < *_lastClosed + answers["pause"].Number());
    }
    void Open() {
        _screen = NativeScreen::Open(_kind->TitleKey, {});
        _screen->HideGame();
        TellGame("shown");
        _countdown = engine::Run(*this, [this]() -> engine::Routine {
            const Json answers = Answers()[_kind->Answers];
            const auto seconds = answers["seconds"].Whole(_kind->IsRewarded ? 5 : 3);
            for (auto left = seconds; left > 0; --left) {
                _screen->SetText("native_ad_seconds"_text, {std::to_string(left)});
                Offer(_kind->IsRewarded ? "native_ad_leave"_text : engine::TextKey());
                co_await engine::RealSeconds(1);
            }
            if (_kind->IsRewarded) TellGame("completed");
            _screen->SetText({});
            Offer("native_close"_text);
            if (answers["closes"].Bool()) End();
        });
    }
    void Offer(const engine::TextKey& close) {
        std::vector<NativeScreen::Choice> choices;
        if (!close.empty()) choices.push_back({close, [this] { End(); }});
        if (_kind != &CrossPromoScreen)
            choices.push_back({"native_ad_visit"_text, [this] { TellGame("clicked"); }});
        _screen->SetChoices(std::move(choices));
    }
    void End() {
        _countdown.Stop();
        if (_screen) _screen->Close();
        TellGame("closed");
        _kind = nullptr;
        _lastClosed = engine::Clock().Real();
    }
    /// Tells the game the state of the ad. Also sends it to analytics, because real ad networks count their
    /// ads there, too.
    void TellGame(const char* state) {
        TellState(_kind->Message, state);
        Json event;
        event.Set("placement", _placement);
        event.Set("state", state);
        engine::Bridge()
            .Open(engine::NameOf(AndroidModule::Analytics))
            .Call<void>("AnalyticsSendEvent", std::string("ad_") + _kind->Answers, event.Write());
    }

    double _cameAt = engine::Clock().Real();  // the time when the player came to the game
    std::optional<double> _lastClosed;
    const AdScreen* _kind = nullptr;  // the kind of ad that is open
    std::string _placement;
    engine::Ref<NativeScreen> _screen;
    engine::RoutineHandle _countdown;
};

class Ads final : public FullScreenAds {
public:
    Ads() {
        Method("AdsInit", [this](std::string) { Tell("VASdkInitialized", std::string()); });
        const auto addSwitch = [this](const std::string& kind, bool& isOn) {
            Method("Enable" + kind, [&isOn] { isOn = true; });
            Method("Disable" + kind, [&isOn] { isOn = false; });
        };
        addSwitch("Interstitial", _hasInterstitials);
        addSwitch("Rewarded", _hasRewarded);
        Method("EnableBanner", [] {});
        Method("DisableBanner", [this] { HideBanner(); });
        Method("IsInterstitialReady",
            [this](std::string) { return _hasInterstitials && IsReady(InterstitialScreen); });
        Method("ShowInterstitial", [this](std::string placement) {
            return _hasInterstitials && Show(InterstitialScreen, placement);
        });
        Method("IsRewardedCached", [this](std::string) { return _hasRewarded && IsReady(RewardedScreen); });
        Method("ShowRewarded",
            [this](std::string placement) { return _hasRewarded && Show(RewardedScreen, placement); });

        Method("ShowBanner", [this](std::string /*placement*/, std::string side, int inset) {
            ShowBanner(side == "TOP", inset);
        });
        Method("HideBanner", [this] { HideBanner(); });
        Method("GetBannerHeight", [this] { return _bannerHeight = BannerFor(0); });
        Method("GetBannerHeight", [this](int wanted) { return _bannerHeight = BannerFor(wanted); });

        Method("SetLevelAttempt", [](int) {});
        Method("SetAdFreeMark", [](bool isAdFree) {
            engine::Log().Info(
                isAdFree ? "ads: the player has done away with them" : "ads: the player has them again");
        });
        Method("TrackUserAction", [] {});
        Method("SetAppScreen", [](std::string) {});
        Method("ShowMaxMediationDebugger", [this] {
            if (_debugger) return;
            _debugger = NativeScreen::Open(
                "native_ad_networks"_text, {{"native_close"_text, [this] { _debugger->Close(); }}});
        });
        Method("GetLastAnrTimeInterval", [this] { return Since(Fault::Hang, "lastAnr"); });
        Method("GetLastCrashTimeInterval", [this] { return Since(Fault::Crash, "lastCrash"); });
    }

private:
    /// Seconds since the game last crashed or hung, as `fault` says. -1 if it never did.
    std::int64_t Since(Fault fault, const char* answer) const {
        if (const engine::Json* seconds = Answers().Find(answer)) return seconds->Whole();
        return engine::Singleton<FaultWatch>().Since(fault).value_or(-1);
    }
    /// Banners have one of two heights: the larger one if it fits, otherwise the smaller one.
    static int BannerFor(int pixels) {
        const float scale = engine::Device().Scale();
        const auto small = static_cast<int>(std::lround(50 * scale));
        const auto large = static_cast<int>(std::lround(90 * scale));
        return pixels >= large ? large : small;
    }
    void ShowBanner(bool isOnTop, int inset) {
        HideBanner();
        const auto strip = engine::Assets().Get<engine::Template>("standins/native_banner");
        engine::Node& banner = engine::Instantiate(*strip, &engine::Scenes().Kept());
        _banner = banner;
        auto& rect = *banner.Find("strip")->Get<engine::Rect>();
        const float scale = engine::Device().Scale();
        rect.PinTo(isOnTop ? engine::Edge::Top : engine::Edge::Bottom,
            static_cast<float>(inset) / scale,
            static_cast<float>(_bannerHeight ? _bannerHeight : BannerFor(0)) / scale);
    }
    void HideBanner() {
        if (_banner) engine::Destroy(*_banner);
    }

    bool _hasInterstitials = false;
    bool _hasRewarded = false;
    int _bannerHeight = 0;
    engine::Ref<engine::Node> _banner;
    engine::Ref<NativeScreen> _debugger;
};

class CrossPromo final : public FullScreenAds {
public:
    CrossPromo() {
        Method("CrossPromoInit", [] {});
        Method("CrossPromoShow", [this] { return Show(CrossPromoScreen, ""); });
    }
};

std::unique_ptr<engine::Plugin> MakeAds() {
    return std::make_unique<Ads>();
}
std::unique_ptr<engine::Plugin> MakeCrossPromo() {
    return std::make_unique<CrossPromo>();
}

}  // namespace platform::standins
