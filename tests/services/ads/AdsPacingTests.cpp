#include "core/storage/LocalStorage.h"
#include "engine/scene/Scenes.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/config/QuellConfig.h"
#include "services/ads/AdsStateHandler.h"
#include "services/ads/CrossPromoManager.h"
#include "services/ads/FletchworkAdsManager.h"
#include "services/ads/OnProgressInterManager.h"
#include "services/ads/OnProgressInterShowSettingsProvider.h"
#include "tests/gameplay/TestAppController.h"
#include "tests/platform/PlatformTest.h"

namespace services {
namespace {

using platform::AdKind;
using platform::AdState;
using platform::AndroidModule;

/// The game's ads with all that paces them, over the ads of a desktop.
class AdsPacingTest : public platform::PlatformTest {
protected:
    void Start(const char* config = "{}") {
        Answer(AndroidModule::Config, std::string(R"({"config":)") + config + "}");
        Services->Bind<platform::IQuellAppController>(_player);
        Services->Bind<platform::IConfigController, platform::QuellConfig>(
            std::make_unique<platform::QuellConfig>());
        Services->Bind(_user);
        Services->Bind(_game);
        _ads = &Services->Bind<platform::IAdsManager>(std::make_unique<FletchworkAdsManager>());
        Services->Bind(std::make_unique<AdsStateHandler>());
        Services->Bind(std::make_unique<CrossPromoManager>());
        _settings = &Services->Bind(std::make_unique<OnProgressInterShowSettingsProvider>());
        _pacing = &Services->Bind(std::make_unique<OnProgressInterManager>());
        App.Run(4);
    }
    std::string ShowInterstitial() {
        std::string story;
        _ads->ShowInterstitial("game_finish", [&story](AdState state) { story = engine::NameOf(state); });
        return story;
    }
    /// Whether one came; it is watched to its end.
    bool TryShowOnProgress() {
        int completed = 0;
        _pacing->TryShowInterOnProgress([&completed] { ++completed; });
        if (completed) return false;
        _pacing->TryShowInterOnProgress({});  // the player goes on until the ad opens
        App.Run(3.5);
        App.Tap("native_screen/card/first");
        App.Run(0.1);
        EXPECT_EQ(completed, 1);
        return true;
    }

    gameplay::TestAppController _player;
    core::LocalStorage _storage;
    gameplay::UserProfileManager _user{_storage};
    gameplay::GameProfileManager _game{_storage};
    FletchworkAdsManager* _ads = nullptr;
    OnProgressInterShowSettingsProvider* _settings = nullptr;
    OnProgressInterManager* _pacing = nullptr;
};

TEST_F(AdsPacingTest, NewPlayersSeeNoInterstitialForTwentyMinutes) {
    Start();
    App.Step(19 * 60);
    EXPECT_EQ(ShowInterstitial(), "noads");
    EXPECT_FALSE(_ads->IntersEnabledAfterDelay());
    App.Step(60);
    EXPECT_TRUE(_ads->IntersEnabledAfterDelay());
    EXPECT_EQ(ShowInterstitial(), "showing");
}

TEST_F(AdsPacingTest, TheMakersCanShortenTheDelay) {
    Start(R"({"inter_start_delay":0})");
    EXPECT_EQ(ShowInterstitial(), "showing");
}

TEST_F(AdsPacingTest, AdsFollowThePlayersProfile) {
    Start();
    const auto areEnabled = [this] {
        std::string kinds;
        for (const AdKind kind :
            {AdKind::Banner, AdKind::Interstitial, AdKind::Rewarded, AdKind::CrossPromo}) {
            kinds += _ads->IsEnabled(kind) ? '1' : '0';
        }
        return kinds;
    };
    EXPECT_EQ(areEnabled(), "1111");
    const auto& calls = engine::Bridge().Calls();
    _user.SetIsAdsEnabled(false);
    EXPECT_EQ(areEnabled(), "0000");
    EXPECT_EQ(calls.back().Method, "SetAdFreeMark");
    _user.SetIsAdsEnabled(true);
    EXPECT_EQ(areEnabled(), "1111");
    _game.SetLevelsAttempts(gameplay::GameMode::Default, 3'000'000'000);
    const engine::BridgeCall& call = engine::Bridge().Calls().back();
    EXPECT_EQ(call.Method, "SetLevelAttempt");
    EXPECT_EQ(std::get<int>(call.Arguments.at(0)), 2'147'483'647);
}

TEST_F(AdsPacingTest, OnlyPlayedSecondsBringAnInterstitialIntoALevel) {
    using enum OnProgressInterFreezeFlags;
    Start(R"({"inter_start_delay":0})");
    _pacing->SetTimerFreezeFlag(GameWindowNotOnTop, true);
    _pacing->StartTimer();
    App.Run(200);
    EXPECT_FALSE(TryShowOnProgress()) << "another window is on top";
    _pacing->SetTimerFreezeFlag(GameWindowNotOnTop, false);
    _pacing->SetTimerFreezeFlag(ApplicationPaused, true);
    App.Run(200);
    _pacing->SetTimerFreezeFlag(ApplicationPaused, false);
    App.Run(100);
    _player.EngineFocusChanged.Raise(false);
    App.Run(100);
    _player.EngineFocusChanged.Raise(true);
    App.Run(79);
    EXPECT_FALSE(TryShowOnProgress());
    App.Run(3);
    EXPECT_TRUE(TryShowOnProgress());
    EXPECT_FALSE(TryShowOnProgress()) << "the count begins anew";
    App.Run(100);
    ASSERT_TRUE(_ads->ShowRewardedVideo("game_hint"));
    App.Run(6);
    App.Tap("native_screen/card/first");
    App.Run(100);
    EXPECT_FALSE(TryShowOnProgress()) << "a rewarded video counts as well";
    App.Run(82);
    _pacing->DisableTimer();
    EXPECT_FALSE(TryShowOnProgress());
}

TEST_F(AdsPacingTest, TheWaitTakesAllRemoteSettingsOrNone) {
    Start(R"({"gsinter_delay":60,"gsinter_inters":false,"gsinter_rewarded":true})");
    _settings->UpdateSettings();
    App.Step();
    EXPECT_EQ(_settings->ActiveSettings(), OnProgressInterShowSettings());
    EXPECT_NE(EventLog().find("game_inter_show_settings"), std::string::npos);
    Answer(AndroidModule::Config,
        R"({"config":{"gsinter_delay":60,"gsinter_inters":false,"gsinter_rewarded":true,"gsinter_crosspromo":false}})");
    App.Run(0.5);
    int updates = 0;
    _settings->SettingsUpdated.Add(*_settings, [&updates](const auto&) { ++updates; });
    _settings->UpdateSettings();
    _settings->UpdateSettings();
    EXPECT_EQ(_settings->ActiveSettings(), (OnProgressInterShowSettings{60, false, true, false}));
    EXPECT_EQ(updates, 1);
}

}  // namespace
}  // namespace services
