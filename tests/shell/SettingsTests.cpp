#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/net/Reachability.h"
#include "engine/plugins/Haptics.h"
#include "engine/scene/Scenes.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/native/QuellZendesk.h"
#include "services/features/TabBarHelper.h"
#include "tests/FeatureTest.h"
#include "ui/kit/EntryRow.h"
#include "ui/sound/PlaybackController.h"

#include <algorithm>

namespace screens {
namespace {

/// Opens them from a level, as a player does who is annoyed by a sound.
struct Settings : FeatureTest {
    void StartInALevel() {
        Start();
        ASSERT_EQ(Play("wait @game_window\nwait 4\nsolve\nwait @buttons/next\nwait 3\ntap @buttons/next\n"
                       "wait @game_window\nwait 4"),
            "");
    }
    void OpenSettings() {
        ASSERT_EQ(Play("tap @right/settings\nwait 1\ntap @rows_card/settings\nwait 1"), "");
    }
    static bool IsOn(const char* row) { return engine::FindShown(row)->Get<ui::EntryRow>()->IsOn(); }
    bool Has(const std::string& event) {
        const auto events = NewEvents();
        return std::ranges::find(events, event) != events.end();
    }
    static std::string Logged(const std::string& action) {
        return "g_settings_action action=\"" + action + "\" placement=\"options\"";
    }
};

TEST_F(Settings, EachSwitchActsAtOnceAndInTheNextRun) {
    const struct {
        const char* Row;
        std::function<bool()> Acts;
        bool IsOnAtFirst;
    } switches[] = {
        {"sound", [] { return !ui::Playback().SoundMute(); }, true},
        {"music", [] { return !ui::Playback().MusicMute(); }, true},
        {"autolock", [this] { return Game->App.Device().Sleep == engine::SleepMode::System; }, false},
        {"vibration", [this] { return Game->Get<gameplay::UserProfileManager>().IsVibration(); }, true},
    };
    StartInALevel();
    OpenSettings();
    for (const auto& [row, acts, isOn] : switches) {
        SCOPED_TRACE(row);
        EXPECT_EQ(IsOn(row), isOn);
        EXPECT_EQ(acts(), isOn);
        ASSERT_EQ(Play("tap @" + std::string(row) + "\nwait 0.5"), "");
        EXPECT_EQ(IsOn(row), !isOn);
        EXPECT_EQ(acts(), !isOn);
        EXPECT_TRUE(Has(Logged(row + std::string(isOn ? "_off" : "_on"))));
    }
    ASSERT_EQ(Play("back\nwait 1\ntap @privacy_preferences\nwait 1\ntap @card/second\nwait 1"), "");
    Restart();
    EXPECT_FALSE(Game->Get<platform::IQuellAppController>().IsConsentAccepted());
    ASSERT_EQ(Play("wait @main_screen\nwait 1\ntap @start\nwait @game_window\nwait 4"), "");
    OpenSettings();
    for (const auto& [row, acts, isOn] : switches) {
        SCOPED_TRACE(row);
        EXPECT_EQ(IsOn(row), !isOn);
        EXPECT_EQ(acts(), !isOn);
    }
    EXPECT_EQ(Play("tap @right/doneText\nwait 1\nrelease"), "") << "back in the level at once";
}

TEST_F(Settings, AnAnswerFromTheMakersIsFoundWhenThePlayerComesBack) {
    StartInALevel();
    ASSERT_EQ(Play("tap @right/settings\nwait 1\ngone @messages"), "");
    Game->Answer(platform::AndroidModule::Zendesk, R"({"unread":2})");
    ASSERT_EQ(Play("back\nwait 1\nbackground 120\nwait 1\nexpect @news_badge/pill/number \"2\"\n"
                   "tap @right/settings\nwait 1\nexpect @messages/badge \"2\"\ntap @messages\nwait 1"),
        "");
    EXPECT_TRUE(engine::FindShown("native_screen"));

    ASSERT_EQ(Play("tap @native_screen/card/first\nwait 1\ntap @privacy_rights\nwait 1\n"
                   "tap @native_screen/card/second\nwait 1\ngone @messages\nback\nwait 6\n"
                   "solve\nwait @buttons/main\nwait 3\ntap @buttons/main\nwait @main_screen\nwait 1"),
        "");
    EXPECT_EQ(Play("gone @news_badge/pill"), "") << "the player's data are deleted, and the row is gone";
}

TEST_F(Settings, PrivacyHasTheWordsOfThePlayersRegion) {
    Start({}, {.Open = "options"});
    ASSERT_EQ(Play("wait @privacy_rights\nexpect @privacy_rights/texts/text \"Privacy rights\""), "");
    Game->Answer(platform::AndroidModule::Consent, R"({"region":2})");
    EXPECT_EQ(Play("background 5\nwait 1\nexpect @privacy_rights/texts/text \"Your privacy choices\""), "");
}

TEST_F(Settings, TheLogTellsWhereThePlayerLooks) {
    StartInALevel();
    NewEvents();
    ASSERT_EQ(
        Play("tap @right/settings\nwait 1\ntap @about\nwait 1\nback\nwait 1\ntap @settings\nwait 1"), "");
    EXPECT_EQ(NewEvents(),
        (std::vector<std::string>{
            "app_settings_click consent_params=true",
            R"(g_screen screen="options" placement="game_screen")",
            "app_settings_about_click consent_params=true",
            R"(g_screen_action action="about" screen="options")",
            R"(g_screen screen="options" placement="about")",
            R"(g_screen_action action="settings" screen="options")",
            R"(g_settings_display placement="options")",
        }));
}

TEST_F(Settings, ADoubleTapOpensAPageOnce) {
    Start({}, {.Open = "about"});
    std::size_t opened = 0;
    engine::Log().Message.Add(engine::App::Current(), [&](auto, const std::string& text, const std::string&) {
        opened += text.starts_with("opens https");
    });
    ASSERT_EQ(Play("wait @terms\nsettle"), "");
    for (const double pause : {0.2, 0.6, 0.6}) {
        Game->App.Tap("terms");
        Game->App.Run(pause);
    }
    EXPECT_EQ(opened, 2) << "once by a double tap, and once by a later one";
}

TEST_F(Settings, TheOldPageTellsTheLogTwice) {
    Start({}, {.Open = "settings_all"});
    ASSERT_EQ(Play("wait @autolock\nwait 1\ntap @autolock\nwait 1\ntap @help\nwait 1"), "");
    const auto events = NewEvents();
    const auto count = [&](const std::string& action) {
        return std::ranges::count(events, "g_settings_action action=\"" + action + "\" placement=\"me\"");
    };
    EXPECT_EQ(count("autolock_on"), 2);
    EXPECT_EQ(count("help"), 1);
}

TEST_F(Settings, TheHubLeadsToThemToo) {
    Start();
    ASSERT_EQ(Play("wait @game_window\nwait 4\nsolve\nwait @buttons/main\nwait 3"), "");
    Game->Get<services::TabBarHelper>().AddTab(ui::TabBarButtonType::DailyChallenge, [] {});
    ASSERT_EQ(Play("tap @buttons/main\nwait @main_screen\nsettle\ngone @right/settings\ntap @buttons/me\n"
                   "wait 1\ntap @settings\nwait 1\ntap @music\nwait 0.5\nback\nwait 1\ntap @about\nwait 1"),
        "");
    EXPECT_FALSE(Game->Get<gameplay::UserProfileManager>().IsMusic());
    EXPECT_EQ(Play("expect @version \"Version " + engine::Device().Version() +
                   "\"\nback\nwait 1\nback\nsettle\nexpect @main_screen"),
        "");
    EXPECT_TRUE(Has("g_settings_action action=\"music_off\" placement=\"me\""));
}

TEST_F(Settings, WhoDeletesTheirDataIsANewPlayer) {
    StartInALevel();
    Game->Answer(platform::AndroidModule::Zendesk, R"({"unread":2,"delays":{"VTicketsCountUpdated":10}})");
    ASSERT_EQ(Play("release\nbackground 120\nwait 1"), "");
    OpenSettings();
    ASSERT_EQ(
        Play("tap @sound\nwait 0.5\nback\nwait 1\ntap @privacy_rights\nwait 1\ntap @card/second\nwait 1"), "");
    EXPECT_FALSE(ui::Playback().SoundMute()) << "as at the first start";
    Game->Answer(platform::AndroidModule::Zendesk, R"({"unread":0})");
    EXPECT_EQ(
        Play("back\nwait 5\nexpect @header/title \"Level 1\"\nrelease\nsolve\nwait @buttons/next\nwait 3\n"
             "tap @buttons/next\nwait @game_window\nwait 4\nexpect @header/title \"Level 2\""),
        "");
    EXPECT_EQ(Play("gone @news_badge/pill"), "") << "the makers' answers were for the earlier player";
}

TEST_F(Settings, ALetterWaitsForTheNetwork) {
    // The letters since the game's start, each with what the desk is told about the player.
    const auto sent = [] {
        std::vector<std::string> letters;
        for (const engine::BridgeCall& call : engine::Bridge().Calls()) {
            if (call.Method != "SendTicketWithoutUI") continue;
            letters.push_back(
                engine::Describe(call.Arguments[1]) + " " + engine::Describe(call.Arguments[0]));
        }
        return letters;
    };
    Start({}, {.Open = "rate_us_feedback"});
    ASSERT_EQ(Play("wait @field\nwait 1\noffline\ntap @field\nwait 0.5\ntype \"One\"\nback\nwait 0.5\n"
                   "tap @buttons/send\nwait 20\ngone @field"),
        "");
    EXPECT_EQ(sent(), std::vector<std::string>());
    Restart();
    Game->Answer(platform::AndroidModule::Id, R"({"knownAfter":3})");
    Game->Answer(platform::AndroidModule::Ab, R"({"groups":{"test":"a"},"delays":{"VABTestUpdated":1}})");
    ASSERT_EQ(Play("offline\nwait 3\nonline\nwait 10"), "");
    ASSERT_EQ(sent().size(), 1u);
    for (const char* part : {"One ", R"("100000000001":"a")", R"("100000000002":"player-)"})
        EXPECT_NE(sent()[0].find(part), std::string::npos) << sent()[0];
    Restart();
    ASSERT_EQ(Play("wait 10"), "");
    EXPECT_EQ(sent(), std::vector<std::string>()) << "it goes out once";
}

}  // namespace
}  // namespace screens
