#include "engine/debug/Script.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "platform/ads/AdsManager.h"
#include "platform/ads/BannerRectHandler.h"
#include "tests/platform/PlatformTest.h"

namespace {

using namespace platform;

class AdsTest : public PlatformTest {
protected:
    void Start(std::unique_ptr<IAdsScreenRotator> screenRotator = {}) {
        Ads =
            &Services->Bind<IAdsManager, AdsManager>(std::make_unique<AdsManager>(std::move(screenRotator)));
        Ads->InterstitialStateChanged.Add(*Ads, [this](AdState state) { Note("event", state); });
        Ads->RewardedStateChanged.Add(*Ads, [this](AdState state) { Note("event", state); });
    }
    void StartAndEnable(std::unique_ptr<IAdsScreenRotator> screenRotator = {}) {
        Start(std::move(screenRotator));
        App.Run(0.1);
        for (const AdKind kind : {AdKind::Banner, AdKind::Interstitial, AdKind::Rewarded}) {
            Ads->SetIsEnabled(kind, true);
        }
    }
    void Note(const char* who, AdState state) {
        if (!Story.empty()) Story += ' ';
        if (who == std::string_view("callback")) Story += '+';
        Story += engine::NameOf(state);
    }
    AdCallback Callback() {
        return [this](AdState state) { Note("callback", state); };
    }
    std::string BridgeStory() const {
        std::string text;
        for (const engine::BridgeCall& call : engine::Bridge().Calls()) {
            if (call.Class != engine::NameOf(AndroidModule::Ads)) continue;
            text += call.Method + " ";
            for (const auto& argument : call.Arguments) text += engine::Describe(argument) + " ";
        }
        return text;
    }

    AdsManager* Ads = nullptr;
    std::string Story;  // states as they come; those with + at the show's own callback
};

TEST_F(AdsTest, AnInterstitialIsPlayedToItsEnd) {
    StartAndEnable();
    ASSERT_TRUE(Ads->IsInterstitialReady("game_finish"));
    Ads->ShowInterstitial("game_finish", Callback());
    EXPECT_EQ(Story, "showing +showing");
    Story.clear();
    App.Run(0.5);
    EXPECT_TRUE(Ads->IsInterstitialShown());
    EXPECT_FALSE(Ads->IsInterstitialReady("game_finish"));
    App.Back();
    EXPECT_FALSE(engine::Input().BackPressed()) << "the ad has it, not the game behind";
    Ads->ShowRewardedVideo("game_hint", [&](AdState state) { EXPECT_EQ(state, AdState::noads); });
    App.Tap("native_screen/card/first");  // visits the shop; the only choice until the time is over
    App.Run(3);
    App.Tap("native_screen/card/first");
    App.Run(0.1);
    EXPECT_EQ(Story, "shown +shown clicked +clicked closed +closed");
    EXPECT_FALSE(Ads->IsInterstitialShown());
    EXPECT_EQ(engine::Scenes().Find("native_screen"), nullptr);
}

TEST_F(AdsTest, NobodyIsGreetedByAnAd) {
    StartAndEnable();
    Answer(AndroidModule::Ads, R"({"interstitial":{"firstAfter":180}})");
    for (const char* visit : {"the first one", "back from elsewhere"}) {
        SCOPED_TRACE(visit);
        App.Run(100);
        EXPECT_FALSE(Ads->IsInterstitialReady("game_start"));
        App.Run(81);
        EXPECT_TRUE(Ads->IsInterstitialReady("game_start"));
        App.Device().SetBackground(true);
        App.Run(1);
        App.Device().SetBackground(false);
    }
}

TEST_F(AdsTest, WhoTurnsTheScreenIsTheFirstToHear) {
    struct Rotator final : IAdsScreenRotator {
        explicit Rotator(std::string& story) : Story(story) {}
        void BeforeShowCall() override { Story += " ask"; }
        void OnAdsStateChanged(AdState state) override { Story += " " + std::string(engine::NameOf(state)); }
        std::string& Story;
    };
    StartAndEnable(std::make_unique<Rotator>(Story));
    Ads->ShowInterstitial("game_finish", Callback());
    EXPECT_EQ(Story, " ask showing showing +showing") << "the screen, then the event, then the callback";
    App.Run(3.5);
    App.Tap("native_screen/card/first");
    App.Run(0.1);
    Story.clear();
    Answer(AndroidModule::Ads, R"({"rewarded":{"accepts":false}})");
    Ads->ShowRewardedVideo("game_hint", Callback());
    EXPECT_EQ(Story, " ask noads +noads") << "the screen doesn't wait for an ad that never comes";
}

TEST_F(AdsTest, ARewardedVideoPaysOnlyWhoStays) {
    const struct {
        const char* Name;
        const char* Answers;
        double Stay;
        const char* Story;
    } cases[] = {
        {"to the end", "{}", 5.5, "showing +showing shown +shown completed +completed closed +closed"},
        {"left early", "{}", 2, "showing +showing shown +shown closed +closed"},
        {"accepted, but none came", R"({"fills":false})", 1, "showing +showing noads +noads closed +closed"},
        {"refused", R"({"accepts":false})", 1, "+noads"},
    };
    StartAndEnable();
    for (const auto& [name, answers, stay, story] : cases) {
        SCOPED_TRACE(name);
        Answer(AndroidModule::Ads, std::string(R"({"rewarded":)") + answers + "}");
        Story.clear();
        Ads->ShowRewardedVideo("game_hint", Callback());
        App.Run(stay);
        if (engine::Scenes().Find("native_screen")) App.Tap("native_screen/card/first");
        App.Run(0.1);
        EXPECT_EQ(Story, story);
    }
}

TEST_F(AdsTest, AnAdThatFallsSilentKeepsNobodyWaiting) {
    StartAndEnable();
    const struct {
        const char* Name;
        const char* Answers;
        double Wait;
        const char* Story;
    } cases[] = {
        {"still on the screen", "{}", 60, "showing +showing shown +shown"},
        {"open for ever", "{}", 100, "showing +showing shown +shown closed +closed"},
        {"none came, and no word after that",
            R"({"fills":false,"forgets":true})",
            1,
            "showing +showing noads +noads closed +closed"},
        {"never opened", R"({"opensAfter":1000})", 11, "showing +showing closed +closed"},
    };
    for (const auto& [name, answers, wait, story] : cases) {
        SCOPED_TRACE(name);
        Answer(AndroidModule::Ads, std::string(R"({"interstitial":)") + answers + "}");
        Story.clear();
        Ads->ShowInterstitial("game_start", Callback());
        App.Run(wait);
        EXPECT_EQ(Story, story);
        if (engine::Scenes().Find("native_screen")) App.Tap("native_screen/card/first");
        App.Run(0.1);
        EXPECT_FALSE(Ads->IsInterstitialShown());
    }
}

TEST_F(AdsTest, AScriptSeesThemAllAndTheEventLogTellsTheStory) {
    StartAndEnable();
    const auto add = [this](const char* verb, void (IAdsManager::*show)(const std::string&, AdCallback)) {
        engine::Scripts().Add(verb, "PLACEMENT", "", [this, show](const engine::ScriptBook::Call& call) {
            (Ads->*show)(call.Words[0], Callback());
            return engine::Result<void>();
        });
    };
    add("interstitial", &IAdsManager::ShowInterstitial);
    add("rewarded", &IAdsManager::ShowRewardedVideo);
    ASSERT_TRUE(
        engine::Files().Write(engine::Path(App.Data()) / "empty.json", R"({"rewarded":{"fills":false}})"));
    const auto played = engine::Scripts().Play(R"(
        interstitial game_finish
        wait @native_screen
        expect @native_screen/card/text
        tap @native_screen/card/first     # visits the shop
        wait 3.1
        tap @native_screen/card/first     # closes
        gone @native_screen
        wait 0.1                          # until the game has heard
        rewarded game_hint
        wait 6
        tap @native_screen/card/first
        wait 0.1
        answers com.quellmoor.ads.jbridge.AdsPlugin empty.json
        rewarded second_chance
        wait 1
        gone @native_screen
    )",
        "ads",
        App.Data());
    ASSERT_TRUE(played) << played.Fault();
    EXPECT_EQ(EventLog(),
        "ad_interstitial placement=\"game_finish\" state=\"shown\"\n"
        "ad_interstitial placement=\"game_finish\" state=\"clicked\"\n"
        "ad_interstitial placement=\"game_finish\" state=\"closed\"\n"
        "ad_rewarded placement=\"game_hint\" state=\"shown\"\n"
        "ad_rewarded placement=\"game_hint\" state=\"completed\"\n"
        "ad_rewarded placement=\"game_hint\" state=\"closed\"\n"
        "ad_rewarded placement=\"second_chance\" state=\"noads\"\n"
        "ad_rewarded placement=\"second_chance\" state=\"closed\"\n");
}

TEST_F(AdsTest, WhatIsAskedBeforeThePluginIsReadyFollowsThen) {
    Answer(AndroidModule::Ads, R"({"delays":{"VASdkInitialized":1}})");
    Start();
    Ads->ShowInterstitial("start", Callback());
    EXPECT_EQ(Story, "+noads");
    Ads->SetIsEnabled(AdKind::Rewarded, true);
    Ads->SetIsEnabled(AdKind::Rewarded, false);
    Ads->SetIsEnabled(AdKind::Banner, true);
    Ads->ShowBanner(QuellBannerPosition::top, "old");
    Ads->ShowBanner(QuellBannerPosition::bottom, "game", 24);
    Ads->SetBannerNormalizedRect({0, 0.9f, 1, 0.0625f});
    EXPECT_EQ(Ads->GetBannerHeight(), 152);  // of 2436 pixels
    App.Run(1.1);
    EXPECT_EQ(BridgeStory(),
        "AdsInit {\"logs\":False} EnableBanner ShowBanner game BOTTOM 24 GetBannerHeight 152 ");
    EXPECT_EQ(Ads->GetBannerHeight(), 150);
    EXPECT_NE(engine::Scenes().Find("native_banner"), nullptr);
    Ads->HideBanner();
    App.Step();
    EXPECT_EQ(engine::Scenes().Find("native_banner"), nullptr);
}

TEST(BannerRect, CountsFromTheTopAndReachesAcross) {
    const engine::Vec2 screen{1080, 2400};
    const auto expect = [&](engine::Box pixels, engine::Box expected) {
        const engine::Box box = GetNativeAdPos(pixels, screen);
        EXPECT_FLOAT_EQ(box.X, expected.X);
        EXPECT_FLOAT_EQ(box.Y, expected.Y);
        EXPECT_FLOAT_EQ(box.Width, expected.Width);
        EXPECT_FLOAT_EQ(box.Height, expected.Height);
    };
    expect({0, 0, 1080, 150}, {0, 0.9375f, 1, 0.0625f});
    expect({700, 0, 400, 150}, {0, 0.9375f, 1, 0.0625f});
}

}  // namespace
