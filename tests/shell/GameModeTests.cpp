#include "engine/data/Files.h"
#include "engine/device/Device.h"
#include "engine/scene/Scenes.h"
#include "gameplay/board/GameBoard.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveDataManager.h"
#include "gameplay/records/LevelDataDummy.h"
#include "screens/hub/MeHub.h"
#include "screens/settings/SettingsWindows.h"
#include "services/features/Feature.h"
#include "services/modes/DefaultGameModeStrategy.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameScreens.h"
#include "services/scenes/GlobalFade.h"
#include "services/scenes/SceneHelper.h"
#include "shell/startup/OpenWindow.h"
#include "tests/shell/StartedGame.h"
#include "ui/popups/QuellPopup.h"
#include "ui/windows/PageWindow.h"
#include "ui/windows/Transitions.h"

#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>

namespace shell {
namespace {

using gameplay::GameMode;
using platform::AndroidModule;
using services::FadeState;

std::shared_ptr<gameplay::IGameData> Level(GameMode mode) {
    return std::make_shared<gameplay::CoreGameData>(
        std::make_shared<gameplay::LevelData>(gameplay::LevelDataDummy(gameplay::LevelDifficulty::Easy)),
        mode);
}

TEST(GameModes, ALevelStartsOnceWhateverTheInterstitialDoes) {
    const struct {
        const char* Name;
        const char* Delay;  // played minutes before the first interstitial
        const char* Ads;
        const char* Script;  // between the splash and the level
    } cases[] = {
        {"too early for one", "20", "{}", ""},
        {"there is none", "0", R"({"interstitial": {"fills": false}})", ""},
        {"there is none, and it doesn't say that this was all",
            "0",
            R"({"interstitial": {"fills": false, "forgets": true}})",
            ""},
        {"refused", "0", R"({"interstitial": {"accepts": false}})", ""},
        {"never heard of again", "0", R"({"interstitial": {"opensAfter": 1000}})", "wait 12"},
        {"shown, and closed by the player",
            "0",
            R"({"interstitial": {}})",
            "wait @native_screen\nwait 4\ntap @native_screen/card/first"},
    };
    for (const auto& [name, delay, ads, script] : cases) {
        SCOPED_TRACE(name);
        StartedGame game;
        StartedGame::Answer(
            AndroidModule::Config, R"({"config": {"inter_start_delay": )" + std::string(delay) + "}}");
        StartedGame::Answer(AndroidModule::Ads, ads);
        EXPECT_EQ(game.Play(std::string(script) + "\nwait @game_window"), "");
        const engine::Ref<engine::Node> window = *engine::FindShown("game_window");
        EXPECT_EQ(game.Play("wait 1\ngone @native_screen"), "");
        EXPECT_TRUE(window) << "it has been loaded twice";
        EXPECT_EQ(game.Get<gameplay::GameProfileManager>().GetLevelsAttempts(GameMode::Default), 1u);
        EXPECT_EQ(services::GlobalFade::Instance()->State(), FadeState::Hidden);
    }
}

TEST(GameModes, ALevelThatIsStartingIsNotLeftBehindItsCover) {
    StartedGame game;
    ASSERT_EQ(game.Play("wait @game_window\nwait 4\nsolve\nwait @buttons/next\nwait 3\ntap @buttons/next\n"
                        "wait @game_window\nwait 4"),
        "");
    StartedGame::Answer(AndroidModule::Config, R"({"config": {"inter_start_delay": 0}})");
    StartedGame::Answer(AndroidModule::Ads, R"({"interstitial": {"opensAfter": 3}})");
    game.App.Run(1);
    EXPECT_TRUE(game.Get<services::IGameModeController>().RequestGameStart(
        Level(GameMode::Default), true, "game_start"));
    game.App.Run(1);
    ASSERT_EQ(services::GlobalFade::Instance()->State(), FadeState::Shown) << "the ad is on its way";
    game.App.Back();
    game.App.Run(1);
    EXPECT_EQ(services::GlobalFade::Instance()->State(), FadeState::Shown);
    EXPECT_EQ(game.Play("wait @native_screen\nwait 4\ntap @native_screen/card/first\nwait @game_window"), "");
}

/// The place of an arrow that can't leave and hasn't been tried yet.
engine::Vec2 PlaceOfMistake(StartedGame& game) {
    const auto& board = *engine::FindFirst<gameplay::GameBoard>();
    const auto& arrows = game.Get<gameplay::GameSaveDataManager>().Model()->Arrows;
    for (int arrow = 0; arrow < board.Rules()->ArrowCount(); ++arrow) {
        const bool isTried = arrows.at(arrow).State == gameplay::ArrowState::Mistake;
        if (isTried || !board.Rules()->FindBlocker(arrow)) continue;
        return board.ScreenPointOf(board.Rules()->Dots(arrow)[0]) / engine::Device().Scale();
    }
    throw std::logic_error("every arrow can leave");
}

TEST(GameModes, NothingComesBetweenTheLastHeartAndTheOfferOfNewOnes) {
    const struct {
        const char* Name;
        double After;  // seconds from the last mistake, whose arrow bounces for 0.3
        std::function<void(engine::TestApp&)> Press;
    } cases[] = {
        {"back at once", 0, [](auto& app) { app.Back(); }},
        {"back, and the bounce ends during its click", 0.25, [](auto& app) { app.Back(); }},
        {"the gear", 0, [](auto& app) { app.Tap("nav_bar/right/settings"); }},
        {"a hint, and there is none left", 0, [](auto& app) { app.Tap("hint"); }},
    };
    for (const auto& [name, after, press] : cases) {
        SCOPED_TRACE(name);
        StartedGame game;
        ASSERT_EQ(game.Play("wait @game_window\nlevel 13"), "");
        game.Get<gameplay::GameProfileManager>().SetHintsCount(0);
        ASSERT_TRUE(services::Modes().RequestGameStart(Level(GameMode::Default), true, ""));
        game.App.Run(6);
        for (int hearts = 3; hearts > 0; --hearts) {
            game.App.Run(1);
            game.App.Tap(PlaceOfMistake(game));
        }
        game.App.Run(after);
        press(game.App);
        EXPECT_EQ(game.Play("wait 2\ntap @middle/panel/ad_button\nwait @native_screen\nwait 6\n"
                            "tap @native_screen/card/first\nwait 2\nexpect @lives/3/full\n"
                            "back\nwait @main_screen"),
            "");
    }
}

TEST(GameModes, AFeatureThatEndsWhileItsLevelStartsLeadsToTheMenu) {
    StartedGame game;
    ASSERT_EQ(game.Play("wait @game_window\nwait 4"), "");
    StartedGame::Answer(AndroidModule::Config, R"({"config": {"inter_start_delay": 0}})");
    StartedGame::Answer(AndroidModule::Ads, R"({"interstitial": {"opensAfter": 3}})");
    game.App.Run(1);
    constexpr gameplay::ModeFacts own{GameMode{77}, "Own", "own", "own"};
    gameplay::AddMode(own);
    for (const char* from : {"a level", "the menu"}) {
        SCOPED_TRACE(from);
        services::Feature feature;
        feature.AddMode(own, [] { return std::make_unique<services::DefaultGameModeStrategy>(); });
        EXPECT_TRUE(services::Modes().RequestGameStart(Level(own), true, "game_start"));
        game.App.Run(1);
        feature.End();
        EXPECT_EQ(game.Play("wait @native_screen\nwait 4\ntap @native_screen/card/first\n"
                            "wait @main_screen\nsettle"),
            "");
        EXPECT_FALSE(services::GlobalFade::IsCovering());
    }
}

TEST(GameModes, TheWayBackLeadsToTheWinScreenIfThereIsOne) {
    StartedGame game({}, {.Open = "win_screen"});
    LetFirstScreenAppear();
    const auto returnThere = [&game] {
        services::Screens().BackToWin(std::make_shared<ui::QuellTransition>(
            ui::QuellTransitionType::Back, ui::QuellTransitionDirection::FromLeftToRight));
        EXPECT_EQ(game.Play("settle"), "");
        return game.Get<ui::IWindowsManager>().GetTop()->ScreenId();
    };
    EXPECT_EQ(returnThere(), "win_screen") << "it is there already";
    auto& windows = game.Get<ui::IWindowsManager>();
    ui::OpenPage<screens::OptionsWindowController>(windows);
    ASSERT_EQ(game.Play("settle"), "");
    ui::OpenPage<screens::SettingsWindowController>(windows);
    ASSERT_EQ(game.Play("settle"), "");
    ASSERT_EQ(windows.GetTop()->ScreenId(), "settings");
    EXPECT_EQ(returnThere(), "win_screen");
    ASSERT_EQ(game.Play("tap @buttons/next\nwait @game_window\nwait 3"), "");
    EXPECT_EQ(returnThere(), "main_screen") << "the next level is being played";
}

/// A mode that has a home and a result screen of its own, and no second chances. Both screens are messages.
class Marathon final : public services::BaseGameModeStrategy {
public:
    static constexpr gameplay::ModeFacts Mode{GameMode{78}, "Marathon", "marathon", "marathon"};

    Marathon() : BaseGameModeStrategy(services::RateUsAnalytics::Placement::custom_2) { _allowRetry = false; }
    bool OpenMainScreen() override {
        services::SceneHelper::LoadScene(services::ProjectScenes::Menu, [] { Open("marathon_home"); });
        return true;
    }
    void OnGameScreenBackClick(Game&) override {}  // nobody leaves a marathon
    void OpenWinScreen(std::shared_ptr<Game>, gameplay::WinPicture) override { Open("marathon_result"); }
    bool ReturnToWinScreen(const std::shared_ptr<ui::IWindowTransition>& transition) override {
        return Windows().ReturnTo<ui::QuellPopupController>(transition);
    }

protected:
    void RestartLevel(const std::shared_ptr<Game>&) override {
        LeaveFor(services::Modes().RequestGameStart(Level(Mode), true));
    }

private:
    static ui::IWindowsManager& Windows() {
        return *core::ProjectContext::GetInstance<ui::IWindowsManager>();
    }
    static void Open(const char* screen) {
        Windows().Open<ui::QuellPopupController>({.TitleKey = "common_ok"_text, .ScreenId = screen});
    }
};

struct MarathonGame : StartedGame {
    MarathonGame() {
        EXPECT_EQ(Play("wait @game_window\nwait 1"), "");
        gameplay::AddMode(Marathon::Mode);
        _feature.AddMode(Marathon::Mode, [] { return std::make_unique<Marathon>(); });
        EXPECT_TRUE(services::Modes().RequestGameStart(Level(Marathon::Mode), true, ""));
        EXPECT_EQ(Play("wait 5"), "");
    }
    std::string Screen() {
        EXPECT_EQ(Play("settle"), "");
        return Get<ui::IWindowsManager>().GetTop()->ScreenId();
    }

private:
    services::Feature _feature;
};

TEST(GameModes, AModeMayHaveAHomeAndAResultScreenOfItsOwn) {
    using services::ProjectScenes, services::SceneHelper;
    MarathonGame game;
    ASSERT_EQ(game.Play("solve\nwait 2"), "");
    EXPECT_EQ(game.Screen(), "marathon_result");
    ui::OpenPage<screens::OptionsWindowController>(game.Get<ui::IWindowsManager>());
    EXPECT_EQ(game.Screen(), "options");
    services::Screens().BackToWin();
    EXPECT_EQ(game.Screen(), "marathon_result");
    services::Screens().OpenHome();
    EXPECT_EQ(game.Screen(), "marathon_home");
    EXPECT_EQ(SceneHelper::PreviousScene(), ProjectScenes::Game);
    services::Screens().BackToWin();
    EXPECT_EQ(game.Screen(), "marathon_home") << "there is no result any more";
    services::Screens().OpenMenu();
    EXPECT_EQ(game.Screen(), "main_screen");
    ASSERT_EQ(
        game.Play(
            "tap @start\nwait @game_window\nwait 4\nsolve\nwait 4\ntap @buttons/main\nwait @main_screen"),
        "")
        << "levels of the main sequence lead to the menu";
}

TEST(GameModes, AFingerThatStillLiesOnTheBoardCostsNoHeartOnceThePlayerLeaves) {
    MarathonGame game;
    const engine::Vec2 finger = PlaceOfMistake(game);
    game.App.Press(finger);
    game.App.Back();
    game.App.Release(finger);
    const auto& save = game.Get<gameplay::GameSaveDataManager>();
    EXPECT_EQ(save.LivesRemaining(), 3);
    game.App.Run(1);
    game.App.Tap(finger);
    EXPECT_EQ(save.LivesRemaining(), 2) << "the mode has kept the level open";
}

TEST(GameModes, WithoutSecondChancesALostLevelStartsOver) {
    MarathonGame game;
    for (int hearts = 3; hearts > 0; --hearts) {
        game.App.Tap(PlaceOfMistake(game));
        game.App.Run(0.5);
    }
    EXPECT_EQ(game.Play("gone @rewarded_popup\nwait 5\nexpect @lives/3/full\nsolve\nwait 2"), "");
    EXPECT_EQ(game.Screen(), "marathon_result");
    EXPECT_EQ(game.Get<gameplay::GameProfileManager>().GetLevelsAttempts(Marathon::Mode), 2u);
    const std::string events = engine::Files().Read(engine::Path(game.App.Data()) / "events.log").ValueOr("");
    EXPECT_NE(events.find("g_outoflives"), events.npos);
    EXPECT_EQ(events.find("second_chance_popup"), events.npos) << "nobody has chosen anything";
}

TEST(GameModes, ScreensMaySlideIn) {
    StartedGame game;
    ASSERT_EQ(game.Play("wait @game_window\nwait 4"), "");
    const auto slide = std::make_shared<ui::QuellTransition>(
        ui::QuellTransitionType::Forward, ui::QuellTransitionDirection::FromRightToLeft);
    const auto isSliding = [&game](const char* window) {
        game.App.Run(ui::QuellTransition::AnimationDuration / 2);
        const engine::Node* shown = engine::FindShown(window);
        return shown && shown->Position().X > 1;
    };
    services::Screens().OpenWin({}, slide);
    EXPECT_TRUE(isSliding("win_screen"));
    ASSERT_EQ(game.Play("wait 1\ntap @buttons/main\nwait @main_screen\nsettle"), "");
    game.Get<screens::MeHub>().Open(slide);
    EXPECT_TRUE(isSliding("me"));
}

TEST(GameModes, WhatCannotBePlayedLeavesThePlayerWhereTheyAre) {
    StartedGame game;
    ASSERT_EQ(game.Play("wait @game_window\nwait 1"), "");
    auto& modes = game.Get<services::IGameModeController>();
    const auto before = modes.CurrentGame();
    EXPECT_THROW((void)modes.RequestGameStart(Level(GameMode::Tutorial), true, ""), std::invalid_argument);
    EXPECT_THROW((void)modes.RequestGameStart(std::make_shared<gameplay::CoreGameData>(nullptr), true, ""),
        std::invalid_argument);
    const auto empty = std::make_shared<gameplay::LevelData>();
    empty->FieldWidth = empty->FieldHeight = 5;
    EXPECT_FALSE(modes.RequestGameStart(std::make_shared<gameplay::CoreGameData>(empty), true, ""));
    EXPECT_EQ(services::GlobalFade::Instance()->State(), FadeState::Hidden);

    EXPECT_TRUE(modes.RequestGameStart(Level(GameMode::Default), true, ""));
    EXPECT_TRUE(modes.RequestGameStart(Level(GameMode::Default), true, "")) << "a second finger";
    game.App.Run(2);
    EXPECT_NE(modes.CurrentGame(), before);
    EXPECT_EQ(game.Get<gameplay::GameProfileManager>().GetLevelsAttempts(GameMode::Default), 2u);
}

}  // namespace
}  // namespace shell
