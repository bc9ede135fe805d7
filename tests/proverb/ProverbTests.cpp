#include "core/storage/LocalStorage.h"
#include "engine/base/Log.h"
#include "engine/debug/Player.h"
#include "engine/scene/Scenes.h"
#include "services/features/ScreensToOpen.h"
#include "services/notifications/LocalNotificationScheduler.h"
#include "tests/FeatureTest.h"
#include "ui/windows/IWindowsManager.h"

namespace proverb {
namespace {

using Texts = std::vector<std::string>;

/// Who has won a level begins on the menu, where popups come.
struct Proverb : FeatureTest {
    Proverb() { Assets = Shipped / "gallery" / "features"; }
    void WinALevel() {
        ASSERT_EQ(
            Play("wait @game_window\nwait 4\nsolve\nwait @buttons/main\nwait 3\ntap @buttons/main"), "");
    }
};

TEST_F(Proverb, ANewSayingIsOfferedOnceAndTheNextDayBringsAnother) {
    Start();
    WinALevel();
    EXPECT_EQ(
        Play("wait @proverb_window\nsettle\nexpect @saying \"“Every knot has an end.”\"\ntap "
             "@done\nsettle\ngone @proverb_window\nexpect @proverb_banner/card/title \"Saying of the day\""),
        "");
    const std::string seen = "proverb_show number=20678 module_ver=\"1.0.0\"";
    EXPECT_EQ(std::ranges::count(NewEvents(), seen), 1);

    Restart();
    EXPECT_EQ(Play("wait @main_screen\nsettle\ngone @proverb_window"), "") << "it has been seen";
    Restart(24 * 3600);
    EXPECT_EQ(Play("wait @proverb_window\nsettle\nexpect @saying \"“Who goes slowly goes far.”\"\ntap "
                   "@done\nsettle"),
        "");
    EXPECT_TRUE(engine::FindShown("proverb_banner"));
    Game->Get<core::LocalStorage>().RemoveUserData();
    EXPECT_EQ(Play("settle\ngone @proverb_banner"), "") << "it would open an empty page";
}

TEST_F(Proverb, ItsReminderComesTheNextEvening) {
    Start();
    WinALevel();
    Texts reminders;
    engine::Log().Message.Add(
        engine::App::Current(), [&](engine::LogKind, const std::string& text, const std::string&) {
            if (text.starts_with("notification: ")) reminders.push_back(text);
        });
    ASSERT_EQ(Play("background 34h"), "");
    ASSERT_FALSE(reminders.empty());
    EXPECT_EQ(reminders.back(), "notification: Saying of the day - A new one waits for you");
}

TEST_F(Proverb, InvitesThePlayerAfterTheTournament) {
    Start();
    ASSERT_EQ(Play("wait @game_window\nwin_next 3\nsettle"), "");
    Restart();
    for (const char* screen : {"tournaments_promo_popup", "proverb", "main_screen"}) {
        ASSERT_EQ(Play("wait 4\nsettle"), "");
        EXPECT_EQ(Game->Get<ui::IWindowsManager>().GetTop()->ScreenId(), screen);
        ASSERT_EQ(Play("back"), "");
    }
}

TEST_F(Proverb, WithoutAnAnswerThereIsNothingNew) {
    Server.SetFaults("/proverb", {{.Status = 503}}, true);
    Start();
    WinALevel();
    EXPECT_EQ(Play("wait @main_screen\nsettle\ngone @proverb_banner"), "") << "it would open an empty page";
    for (const char* fault : {"status 503", "wrong", "cut", "late 100"}) {
        SCOPED_TRACE(fault);
        ASSERT_EQ(Play("server /proverb " + std::string(fault)), "");
        Restart();
        EXPECT_EQ(Play("wait @main_screen\nwait 3\ngone @proverb_window"), "");
    }
    EXPECT_NE(Play("server /proverbs fine"), "") << "a misspelt path";
    ASSERT_EQ(Play("server /proverb fine"), "");
    Restart();
    EXPECT_EQ(Play("wait @proverb_window"), "");
}

TEST_F(Proverb, TheRemoteSwitchTakesAllOfItBackAndBringsItAgain) {
    Start();
    WinALevel();
    ASSERT_EQ(Play("wait @proverb_window\nsettle"), "");
    const auto isThere = [&] {
        return Texts{Game->Get<services::ScreensToOpen>().Find("proverb") ? "screen" : "",
            engine::FindShown("proverb_banner") ? "banner" : "",
            engine::FindShown("proverb_window") ? "window" : ""};
    };
    const auto switchTo = [&](int value) {
        Game->Answer(platform::AndroidModule::Config,
            "{\"config\": {\"proverb_enabled\": " + std::to_string(value) + "}}");
        Game->App.Run(2);
    };
    EXPECT_EQ(isThere(), (Texts{"screen", "banner", "window"}));
    switchTo(0);
    EXPECT_EQ(isThere(), (Texts{"", "", ""}));
    EXPECT_EQ(Play("settle\nexpect @main_screen\ntap @start\nwait @game_window"), "") << "the game goes on";
    switchTo(1);
    EXPECT_EQ(isThere(), (Texts{"screen", "", ""}));
}

TEST_F(Proverb, AGameWithoutItsSettingsHasNothingOfIt) {
    Assets.clear();
    Start();
    WinALevel();
    EXPECT_EQ(Play("wait @main_screen\nwait 3\ngone @proverb_window"), "");
    EXPECT_TRUE(Server.Requests().empty() || Server.Requests().back().find("proverb") == std::string::npos);
}

}  // namespace
}  // namespace proverb
