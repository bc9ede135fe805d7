#include "engine/base/Random.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/net/LocalServers.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "platform/native/AndroidInvoker.h"
#include "platform/native/IQuellAppController.h"
#include "platform/network/VNetworkPing.h"
#include "servers/LocalServer.h"
#include "services/ads/CrossPromoManager.h"
#include "services/ads/FletchworkAdsManager.h"
#include "services/deeplinks/DeeplinkHandler.h"
#include "services/modes/IGameScreens.h"
#include "services/popups/PopupHelper.h"
#include "services/scenes/SceneHelper.h"
#include "tests/TempFolder.h"
#include "tests/shell/StartedGame.h"
#include "ui/popups/QuellPopup.h"
#include "ui/popups/RewardPopup.h"
#include "ui/windows/IWindowsManager.h"

#include <gtest/gtest.h>

#include <sstream>

namespace shell {
namespace {

using gameplay::GameMode;
using platform::AndroidModule;

// Each plugin with the message that the game waits for.
constexpr struct {
    AndroidModule Plugin;
    const char* Message;
    bool MayStaySilent;
} Plugins[] = {
    {AndroidModule::Consent, "VConsent", false},  // without a consent nobody may play
    {AndroidModule::Config, "VConfigReceived", true},
    {AndroidModule::Ab, "VABTestUpdated", true},
    {AndroidModule::Ads, "VASdkInitialized", true},
};

TEST(Start, ThePlayerComesInHoweverLateAndInWhateverOrderThePluginsAnswer) {
    engine::RandomSource chance(7);
    for (int run = 0; run < 24; ++run) {
        StartedGame game;
        std::string story;
        for (const auto& [plugin, message, mayStaySilent] : Plugins) {
            const bool isSilent = mayStaySilent && chance.Int(0, 4) == 0;
            const std::string delay = isSilent ? "\"never\"" : std::to_string(chance.Range(0.f, 6.f));
            StartedGame::Answer(plugin, R"({"delays": {")" + std::string(message) + "\": " + delay + "}}");
            story += std::string(message) + " " + delay + "; ";
        }
        SCOPED_TRACE(story);
        std::string failures;
        engine::App::Current().Failed.Add(engine::App::Current(),
            [&](const std::string& where, const std::string& text) { failures += where + ": " + text; });
        EXPECT_EQ(game.Play("wait 0.6\n"
                            "expect @splash_window\n"  // a sign of life from the start
                            "wait @game_window\n"
                            "wait 4\n"
                            "solve\n"
                            "wait @win_screen"),
            "");
        EXPECT_EQ(failures, "");
    }
}

// What the makers learn of the game itself, without the times.
std::vector<std::string> EventLog(const engine::TestApp& app) {
    std::istringstream lines(*engine::Files().Read(app.Data() + "/events.log"));
    std::vector<std::string> events;
    for (std::string line; std::getline(lines, line);) {
        const std::string event = line.substr(20);
        const auto begins = [&](const char* name) { return event.starts_with(name); };
        if (begins("g_") || begins("solved") || begins("rate_us")) events.push_back(event);
    }
    return events;
}

TEST(Start, TheEventLogTellsTheFirstLevelAndTheLessonsInOrder) {
    StartedGame game;
    ASSERT_EQ(game.Play("wait @game_window\nwait 4\nsolve\nwait @buttons/next\nwait 3\ntap @buttons/next\n"
                        "wait @game_window\nwait 4\ntap @boosters/hint\n"
                        "level 6\nwait 4\ntap @boosters/guides"),
        "");
    const std::string level = R"(balance="default" mode="main" difficulty="normal" )";
    const std::vector<std::string> expected{
        R"(g_game_start level_num=1 content_id="1" )" + level + "progress_total=3",
        R"(g_tutorial_display screen="1")",
        R"(g_tutorial_action screen="1" action="continue")",
        R"(g_tutorial_display screen="2")",
        R"(g_game_finish level_num=1 content_id="1" )" + level +
            "progress_total=3 progress=3 hint=0 lives=0 second_chance=0 zoom=0 booster_grid=0 time_1s=4",
        "solved1",
        R"(g_tutorial_action screen="2" action="continue")",
        "g_tutorial_finish",
        R"(g_screen screen="win_screen" placement="game_screen")",
        R"(rate_us_failed game_number_complete="1" reason="[other]" type="standart" placement="core" module_ver="1.11.2")",
        R"(g_screen_action screen="win_screen" action="new_game")",
        R"(g_game_start placement="win_screen" level_num=2 content_id="2" )" + level + "progress_total=4",
        R"(g_hint_use level_num=2 content_id="2" )" + level + R"(type="hint")",
        "solved5",  // by the jump to the next lesson
        R"(g_game_start placement="win_screen" level_num=6 content_id="6" )" + level + "progress_total=10",
        R"(g_tutorial_display screen="3")",
        R"(g_tutorial_action screen="3" action="continue")",
    };
    EXPECT_EQ(EventLog(game.App), expected);
}

// A build can ask a host first, because in a hotel's network a login page may answer for all servers.
TEST(Start, ANetworkBehindALoginPageCountsAsNone) {
    if (!platform::VNetworkPing::IsAllowed()) GTEST_SKIP() << "this system allows no echoes";
    const TempFolder assets;
    servers::LocalServer loginPage;
    loginPage.Get("/.*", [](const auto&, auto& answer) { answer.set_content("Room number?", "text/plain"); });
    loginPage.Start();
    StartedGame game({}, {}, [&](engine::TestApp&) {
        std::string services = *engine::Files().Read(engine::Paths().Shipped / "ProjectContext.xml");
        const std::string shipped = "<VNetworkContext";
        services.insert(services.find(shipped) + shipped.size(), " pingHosts=\"255.255.255.255\"");
        engine::Paths().ShippedFirst = assets.Path();
        EXPECT_TRUE(engine::Files().Write(assets.Path() + "/ProjectContext.xml", services));
        engine::UseLocalServers(loginPage.Url());
    });
    EXPECT_EQ(game.Play("wait @game_window\nwait 4\nsolve\nwait @buttons/next\nwait 3\ntap @buttons/next\n"
                        "wait @game_window\nwait 4\nsolve\nwait @buttons/next"),
        "");
    EXPECT_EQ(loginPage.Requests(), std::vector<std::string>());
}

class LaterStart : public testing::Test {
protected:
    LaterStart() {
        StartedGame game({.Data = _data});
        EXPECT_EQ(
            game.Play("wait @game_window\nwait 4\nsolve\nwait @buttons/next\nwait 3\ntap @buttons/next\n"
                      "wait @game_window\nwait 4\nrelease"),
            "");
    }
    TempFolder _folder;
    const std::string& _data = _folder.Path();
};

TEST_F(LaterStart, ALeftLevelGoesOnFromTheMenu) {
    StartedGame game({.Data = _data});
    EXPECT_EQ(game.Play("wait @main_screen\nwait 1\ntap @start\nwait @game_window\nwait 4"), "");
    const auto log = EventLog(game.App);
    EXPECT_EQ(*(log.end() - 2), R"(g_screen_action screen="main_screen" action="continue_game")");
    EXPECT_EQ(log.back(),
        R"(g_game_continue level_num=2 content_id="2" balance="default" mode="main" difficulty="normal" )"
        "progress_total=4 progress=1");

    EXPECT_EQ(game.Play("background 60\nwait 4\nsolve\nwait @buttons/next"), "");
    const auto events = EventLog(game.App);
    const auto finish = std::ranges::find_if(
        events, [](const std::string& event) { return event.starts_with("g_game_finish level_num=2"); });
    ASSERT_NE(finish, events.end());
    EXPECT_TRUE(finish->ends_with("time_1s=12")) << "only the stays count: " << *finish;
}

TEST_F(LaterStart, NoAdvertisingComesOverALevelThatIsStarting) {
    StartedGame game({.Data = _data});
    StartedGame::Answer(AndroidModule::Config, R"({"config": {"inter_start_delay": 0}})");
    StartedGame::Answer(AndroidModule::Ads, R"({"interstitial": {"opensAfter": 3}})");
    ASSERT_EQ(game.Play("wait @main_screen\nwait 1\ntap @start\nwait 1"), "");
    EXPECT_TRUE(game.Get<services::FletchworkAdsManager>().IntersEnabledAfterDelay());
    const auto before = EventLog(game.App).size();
    game.Get<platform::IQuellAppController>().SessionStateChanged.Raise(platform::QuellSessionState::merged);
    game.App.Run(1);
    EXPECT_EQ(EventLog(game.App).size(), before);
}

TEST_F(LaterStart, OurOwnAdvertisingComesOnceInASession) {
    StartedGame game({.Data = _data});
    StartedGame::Answer(AndroidModule::CrossPromo, R"({"crossPromo": {"accepts": true, "opensAfter": 0.1}})");
    StartedGame::Answer(AndroidModule::Ads, R"({"delays": {"VASdkInitialized": 4}})");
    ASSERT_EQ(game.Play("wait @main_screen\nwait 5\ngone @native_screen"), "") << "the ads are late";
    game.Get<services::CrossPromoManager>().TryShowCrossPromo();
    ASSERT_EQ(game.Play("wait @native_screen\nwait 4\ntap @native_screen/card/first\nsettle"), "");
    game.Get<services::CrossPromoManager>().TryShowCrossPromo();
    game.App.Run(4);
    EXPECT_EQ(engine::FindShown("native_screen"), nullptr) << "in the same session";
    game.Get<platform::IQuellAppController>().SessionStateChanged.Raise(platform::QuellSessionState::started);
    game.App.Run(4);
    EXPECT_NE(engine::FindShown("native_screen"), nullptr);
}

struct Feature final : services::IDeeplinkController {
    std::string Opened;
    bool TryOpenDeeplink(const std::string& deeplink) override {
        Opened = deeplink;
        return true;
    }
};

TEST_F(LaterStart, AnAddressWaitsForTheTestGroups) {
    Feature feature;
    StartedGame game({.Data = _data});
    StartedGame::Answer(AndroidModule::Ab, R"({"delays": {"VABTestUpdated": 4}})");
    StartedGame::Answer(AndroidModule::QuellUtils, R"({"deeplink": "fletchwork://tournaments"})");
    // No advertising may come between the player and the screen of the address.
    StartedGame::Answer(AndroidModule::CrossPromo, R"({"crossPromo": {"accepts": true, "opensAfter": 0.1}})");
    ASSERT_EQ(game.Play("wait @main_screen"), "");
    game.Get<services::DeeplinkHandler>().AddFeature(feature);
    ASSERT_EQ(game.Play("wait 1\ntap @restart\nwait 4"), "");
    EXPECT_EQ(feature.Opened, "") << "a popup is above the menu";
    ASSERT_EQ(game.Play("back\nsettle"), "");
    EXPECT_EQ(feature.Opened, "fletchwork://tournaments");
}

TEST_F(LaterStart, AnAddressOpensItsScreen) {
    Feature feature;
    StartedGame game({.Data = _data});
    const auto follow = [&game](const char* link) {
        StartedGame::Answer(AndroidModule::QuellUtils, link);
        game.App.Run(0.1);
    };
    game.App.Run(1);  // all services are ready, but the splash isn't over
    follow(R"({"deeplink": "fletchwork://tournaments"})");
    game.Get<services::DeeplinkHandler>().AddFeature(feature);
    game.App.Run(6);
    EXPECT_EQ(services::SceneHelper::CurrentScene(), services::ProjectScenes::Menu);
    EXPECT_EQ(feature.Opened, "fletchwork://tournaments");
    EXPECT_EQ(engine::FindShown("main_screen"), nullptr) << "in place of the menu";

    services::Screens().OpenMenu();
    ASSERT_EQ(game.Play("wait @main_screen\nsettle\nbackground 5"), "");
    follow(R"({"deeplink": "fletchwork://event"})");
    EXPECT_EQ(feature.Opened, "fletchwork://event") << "tapped while the game runs";

    ASSERT_EQ(game.Play("settle"), "");
    game.App.Device().SetBackground(true);
    core::ProjectContext::GetInstance<ui::IWindowsManager>()->Open<ui::QuellPopupController>(
        services::PopupHelper::CreateNoInternetPopupData(), {.IsPopup = true});
    follow(R"({"deeplink": "fletchwork://map"})");
    game.App.Device().SetBackground(false);
    EXPECT_EQ(feature.Opened, "fletchwork://event") << "a popup that was due came first";
    ASSERT_EQ(game.Play("settle\nback\nsettle"), "");
    EXPECT_EQ(feature.Opened, "fletchwork://map");
}

TEST(End, APopupThatLeadsToTheMenuMayStillBeOpen) {
    for (const char* way :
        {"", "solve\nwait @buttons/main\nwait 3\ntap @buttons/main\nwait @main_screen\n"}) {
        StartedGame game;
        ASSERT_EQ(game.Play(std::string("wait @game_window\nwait 4\n") + way), "");
        game.Get<ui::IWindowsManager>().Open<ui::RewardPopup>(
            {.Popup = {.OnClosed = [] { services::Screens().OpenMenu(); }}}, {.IsPopup = true});
        ASSERT_EQ(game.Play("wait @reward_popup"), "");
    }
}

TEST(End, IsNoAnswerToTheOfferOfASecondChance) {
    const TempFolder data;
    ASSERT_EQ(StartedGame({.Data = data.Path()})
                  .Play("wait @game_window\nlevel 20\nwait 4\nmistake\nwait 1\nmistake\nwait 1\nmistake\n"
                        "wait @rewarded_popup"),
        "");
    const StartedGame next({.Data = data.Path()});
    EXPECT_EQ(EventLog(next.App).back(), R"(g_screen screen="second_chance_popup" placement="game_screen")");
}

}  // namespace
}  // namespace shell
