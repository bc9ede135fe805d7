#include "engine/debug/Screenshot.h"
#include "engine/layout/Rect.h"
#include "engine/run/Tasks.h"
#include "gameplay/levels/CoreGameGameProgress.h"
#include "gameplay/levels/CoreLevelsWrapper.h"
#include "gameplay/levels/LevelDataConfig.h"
#include "gameplay/records/LevelDataDummy.h"
#include "platform/config/QuellConfig.h"
#include "screens/menu/MainMenuWindowController.h"
#include "services/ads/CrossPromoManager.h"
#include "services/popups/PopupHelper.h"
#include "tests/screens/GameServices.h"
#include "ui/popups/QuellPopup.h"

#include <gtest/gtest.h>

#include <optional>

namespace screens {
namespace {

using gameplay::GameMode;

class MenuTest : public testing::Test, protected GameServices {
protected:
    MenuTest() { Services->Bind(_crossPromo); }
    void LeaveALevel() {
        auto& save = Saves.GetManager(GameMode::Default);
        save.Init("3", gameplay::LevelDataDummy(gameplay::LevelDifficulty::Easy), 3);
        save.MoveComplete();
    }
    void LoadLevels(const gameplay::LevelDataConfig& files) {
        const auto& config = Services->Bind<platform::IConfigController, platform::QuellConfig>(
            std::make_unique<platform::QuellConfig>());
        App.Run(1);
        _levels.emplace(files, nullptr, Profile, _progress, config, AppController);
        Services->Bind(*_levels);
        for (int i = 0; i < 10; ++i) {
            engine::Tasks().Wait();
            App.Step();
        }
        ASSERT_TRUE(_levels->IsLevelsLoaded());
    }
    void LoadLevels() { LoadLevels(*engine::Assets().Get<gameplay::LevelDataConfig>("game/levels")); }
    void Open() {
        Profile.SetLevelsCompleted(GameMode::Default, 2);
        Windows->Open<MainMenuWindowController>();
        App.Run(0.5);
    }
    static std::string TextOf(const char* path) {
        return engine::FindShown(path)->Get<engine::Label>()->Text;
    }

private:
    services::CrossPromoManager _crossPromo;
    gameplay::CoreGameGameProgress _progress{Storage, Profile};
    std::optional<gameplay::CoreLevelsWrapper> _levels;
};

TEST_F(MenuTest, StartsTheNextLevel) {
    LoadLevels();
    Open();
    EXPECT_EQ(TextOf("start/face/lines/text"), "Play");
    EXPECT_EQ(TextOf("start/face/lines/note"), "Level 3");
    EXPECT_EQ(engine::FindShown("restart_place/restart"), nullptr) << "there is nothing to begin again";
    App.Tap("start");
    EXPECT_EQ(Modes.Told(), "start 3 afresh game_start;");
}

TEST_F(MenuTest, GoesOnWithALevelThatWasLeft) {
    LoadLevels();
    LeaveALevel();
    Open();
    EXPECT_EQ(TextOf("start/face/lines/text"), "Continue");
    const engine::Vec2 toLowerEdge{0, -28};  // the button that starts over is right below
    App.Tap(engine::MiddleOf(*engine::FindShown("start")) + toLowerEdge);
    EXPECT_EQ(Modes.Told(), "start 3 as saved game_continue;");
}

TEST_F(MenuTest, TheLevelThatWasLeftIsTheOneThatGoesOn) {
    LoadLevels();
    LeaveALevel();  // the third one, though the order of play has another one next
    Open();
    App.Tap("start");
    EXPECT_EQ(Modes.CurrentGame()->LevelData()->Id, 3);
}

TEST_F(MenuTest, WithoutReadableLevelsTheBuiltInOneIsPlayed) {
    LoadLevels(gameplay::LevelDataConfig());
    Open();
    App.Tap("start");
    EXPECT_EQ(Modes.Told(), "start 3 afresh game_start;");
    EXPECT_EQ(Modes.CurrentGame()->LevelData()->Arrows.size(), 15u);
}

TEST_F(MenuTest, AsksBeforeItForgetsALevel) {
    LoadLevels();
    LeaveALevel();
    Open();
    const auto ask = [this] {
        App.Tap("restart_place/restart");
        App.Run(1);
    };
    ask();
    App.Tap("buttons/second");
    App.Run(1);
    EXPECT_EQ(Modes.Told(), "");
    EXPECT_EQ(engine::FindShown("buttons/first"), nullptr) << "the question is closed";
    ask();
    App.Back();
    App.Run(1);
    EXPECT_EQ(Modes.Told(), "");
    EXPECT_EQ(engine::FindShown("buttons/first"), nullptr);
    ask();
    App.Tap("buttons/first");
    EXPECT_EQ(Modes.Told(), "start 3 afresh game_start;");
}

TEST_F(MenuTest, AMessageLeavesItsButtonWholeThoughItWasFirstReadElsewhere) {
    Tabs.AddTab(ui::TabBarButtonType::DailyChallenge, [] {});
    const auto tell = [this] {
        Windows->Open<ui::QuellPopupController>(
            services::PopupHelper::CreateSmthWrongPopupData(), {.IsPopup = true});
        App.Run(1);
    };
    tell();
    Windows->Back(nullptr);
    App.Run(1);
    Open();
    tell();
    const auto cornersOf = [](const char* path) {
        return engine::RectOf(*engine::FindShown(path)).WorldCorners();
    };
    EXPECT_GT(cornersOf("middle/panel")[0].Y, cornersOf("content/start")[2].Y);
}

TEST_F(MenuTest, HasTabsWhileThereAreTwo) {
    Tabs.AddTab(ui::TabBarButtonType::Me, [] {});
    Open();
    EXPECT_EQ(engine::FindShown("tab_bar"), nullptr);
    int calls = 0;
    Tabs.AddTab(ui::TabBarButtonType::DailyChallenge, [&] { ++calls; });
    const engine::Node& bar = *engine::FindShown("tab_bar/buttons");
    EXPECT_EQ(bar.Children().size(), 3U);
    App.Tap(*bar.Children()[1]);
    EXPECT_EQ(calls, 1);
    const auto isLit = [&](std::size_t tab) { return bar.Children()[tab]->Get<ui::TabBarButton>()->State(); };
    EXPECT_TRUE(isLit(1)) << "the tap is answered at once";
    Windows->Open<ui::QuellPopupController>({.TitleKey = "common_ok"_text});
    App.Run(1);
    Windows->Back(nullptr);
    App.Run(1);
    EXPECT_TRUE(isLit(0) && !isLit(1)) << "back home";
    Tabs.RemoveTab(ui::TabBarButtonType::DailyChallenge);
    EXPECT_EQ(engine::FindShown("tab_bar"), nullptr) << "the tab's feature has ended";
    EXPECT_NE(engine::FindShown("nav_bar/right/settings"), nullptr) << "there is no Me tab any more";
}

TEST_F(MenuTest, FadesIntoOnePlainColorAsAllScreens) {
    Open();
    App.Run(1);
    engine::Pixels last;
    engine::FindShown("main_screen")
        ->Get<MainMenuWindowView>()
        ->PlayHide([&] { last = engine::TakeScreenshot(); }, nullptr);
    App.Run(0.2);
    ASSERT_GT(last.Height, 0);
    EXPECT_EQ(last.At(0, 0), last.At(0, last.Height - 1));
}

TEST_F(MenuTest, TheBackKeyLeavesTheGameButNotTheMenu) {
    Open();
    bool isPaused = false;
    App.Device().Pause.Add(*Windows, [&](bool value) { isPaused = value; });
    App.Back();
    App.Step();
    EXPECT_TRUE(isPaused);
    EXPECT_TRUE(Windows->IsOpened<MainMenuWindowController>());
}

TEST_F(MenuTest, StaysWhileThereAreNoLevels) {
    Open();
    App.Tap("start");
    EXPECT_EQ(Modes.Told(), "");
}

}  // namespace
}  // namespace screens
