#include "core/data/ApplicationUtils.h"
#include "engine/debug/TestApp.h"
#include "engine/run/Tasks.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "gameplay/records/StorageCare.h"
#include "tests/core/TestServices.h"
#include "tests/gameplay/MakeLevel.h"
#include "tests/gameplay/TestAppController.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

constexpr ModeFacts Daily{GameMode{2}, "Daily", "days", "daily"};
constexpr ModeFacts Event{GameMode{5}, "Event", "events", "event"};

class GameSaveTest : public testing::Test {
protected:
    GameSaveTest() {
        AddMode(Daily);
        AddMode(Event);
        _services->Bind<platform::IQuellAppController>(_appController);
        KeepInStepWithApp(_storage);
    }

    engine::TestApp _app;
    core::TestServices _services;
    TestAppController _appController;
    core::LocalStorage _storage;
};

TEST_F(GameSaveTest, ALevelInPlayIsOneWithLivesAndATouchedArrow) {
    const struct {
        const char* Name;
        std::uint8_t Lives;
        int Moves;
        ArrowState State;
        bool HasSavedGame;
    } cases[] = {
        {"untouched", 3, 0, ArrowState::Default, false},
        {"a mistake", 2, 0, ArrowState::Mistake, true},
        {"a hint", 3, 0, ArrowState::Hint, true},
        {"moves", 3, 2, ArrowState::Default, true},
        {"no lives", 0, 5, ArrowState::Mistake, false},
        {"nothing left to tap", 3, 5, ArrowState::Solved, false},
    };
    GameSaveRegistry registry(_storage);
    GameSaveDataManager& save = registry.GetManager(GameMode::Default);
    EXPECT_FALSE(save.HasSavedGame()) << "an empty one";
    for (const auto& [name, lives, moves, state, hasSavedGame] : cases) {
        save.Init("5", MakeLevel(3, 3, {{1, 1, 1, 2}}), lives);
        save.Model()->Arrows[0].State = state;
        for (int i = 0; i < moves; ++i) save.MoveComplete();
        EXPECT_EQ(save.HasSavedGame(), hasSavedGame) << name;
    }
    save.Init("5", MakeLevel(3, 3, {{1, 1, 1, 2}}), 3);
    save.MoveComplete();
    save.Model()->FieldWidth = 1 << 24;
    EXPECT_FALSE(save.HasSavedGame()) << "a damaged one, whose board would be empty";
}

TEST_F(GameSaveTest, CountsOutlastTheRunUntilTheyAreCleared) {
    const engine::Tracked owner;
    int told = 0;
    {
        GameSaveRegistry registry(_storage);
        GameSaveDataManager& save = registry.GetManager(Daily, "20260814");
        save.LivesRemainingChanged.Add(owner, [&] { ++told; });
        save.Init("20260814", MakeLevel(3, 3, {{1, 1, 1, 2}}), 1);
        save.Hint();
        save.WrongMove();
        save.WrongMove();  // there is no life left to take
        save.SecondChanceSeen();
        save.SecondChanceUsed(3);
        save.SecondChanceUsed(3);  // paid by a video that came late: there are no more than three hearts
        save.ZoomUsed();
        save.GridSwitchUsed();
        registry.GetTimeManager(Daily, "20260814").SetSeconds(77);
        registry.GetTimeManager(Daily, "20260814").Save();
    }
    EXPECT_EQ(told, 3);
    GameSaveRegistry registry(_storage);
    const GameSaveDataManager& save = registry.GetManager(Daily, "20260814");
    EXPECT_EQ(save.LivesRemaining(), 3);
    EXPECT_EQ(save.LivesLost(), 1);
    EXPECT_EQ(save.SecondChancesSeen(), 1);
    EXPECT_EQ(save.HintsUsed() + save.ZoomCount() + save.GridSwitches(), 3);
    EXPECT_EQ(registry.GetTimeManager(Daily, "20260814").Seconds(), 77u);
    EXPECT_EQ(registry.GetManager(Daily, "20260815").LivesRemaining(), 0);
    registry.Clear(Daily, "20260814");
    EXPECT_EQ(save.LivesRemaining() + save.HintsUsed(), 0);
    EXPECT_EQ(registry.GetTimeManager(Daily, "20260814").Seconds(), 0u);
}

TEST_F(GameSaveTest, LivesAreKeptInTheMomentInWhichTheyChange) {
    const auto livesOfTheNextRun = [this] {
        GameSaveRegistry next(_storage);
        return static_cast<int>(next.GetManager(Daily, "1").LivesRemaining());
    };
    GameSaveRegistry registry(_storage);
    GameSaveDataManager& save = registry.GetManager(Daily, "1");
    save.Init("1", MakeLevel(3, 3, {{1, 1, 1, 2}}), 1);
    save.WrongMove();
    EXPECT_EQ(livesOfTheNextRun(), 0);
    save.SecondChanceUsed(3);
    EXPECT_EQ(livesOfTheNextRun(), 3);
}

TEST_F(GameSaveTest, EachLevelHasItsPlace) {
    GameSaveRegistry registry(_storage);
    EXPECT_EQ(&registry.GetManager(GameMode::Default, "12"), &registry.GetManager(GameMode::Default, "57"));
    EXPECT_NE(&registry.GetManager(Daily, "12"), &registry.GetManager(Daily, "57"));
    EXPECT_NE(&registry.GetManager(Daily, "12"), &registry.GetManager(Event, "12"));
    EXPECT_THROW(registry.GetManager(GameMode::Tutorial, "12"), std::invalid_argument);
}

TEST_F(GameSaveTest, NamesFromServersMayHaveAnyCharacters) {
    const std::string names[] = {
        "", "../../GameProfileData", "a/b/c", "../b", "a/", "a\\b", "..", "12.time", "Garden 7"};
    {
        GameSaveRegistry earlier(_storage);
        for (const std::string& name : names) {
            earlier.GetManager(Daily, name).Init(name, MakeLevel(3, 3, {{1, 1, 1, 2}}), 3);
        }
        engine::Tasks().Wait();
    }
    GameSaveRegistry registry(_storage);
    for (const std::string& name : names) EXPECT_EQ(registry.GetManager(Daily, name).LevelId(), name);
    EXPECT_EQ(engine::Files().List(core::ApplicationUtils::SaveDirectory()).size(), 1)
        << "only saves of levels";
}

TEST_F(GameSaveTest, LevelsOfAnEventGoWithIt) {
    const auto begin = [](GameSaveRegistry& registry, const std::string& name) {
        registry.GetManager(Event, name).Init(name, MakeLevel(3, 3, {{1, 1, 1, 2}}), 3);
    };
    {
        GameSaveRegistry earlier(_storage);
        begin(earlier, "12/1");
        engine::Tasks().Wait();
    }
    GameSaveRegistry registry(_storage);
    begin(registry, "12/2");
    begin(registry, "123/1");
    registry.ClearAll(Event, "12");
    engine::Tasks().Wait();
    const auto lives = [](GameSaveRegistry& from, const std::string& name) {
        return static_cast<int>(from.GetManager(Event, name).LivesRemaining());
    };
    GameSaveRegistry later(_storage);
    EXPECT_EQ(lives(later, "12/1") + lives(later, "12/2"), 0);
    EXPECT_EQ(lives(later, "123/1"), 3);
}

TEST_F(GameSaveTest, GoesWithThePlayersData) {
    {
        GameSaveRegistry earlier(_storage);
        earlier.GetManager(Daily, "1").Init("1", MakeLevel(3, 3, {{1, 1, 1, 2}}), 3);
        engine::Tasks().Wait();  // that run is over, and all it saved is written
    }
    GameSaveRegistry registry(_storage);
    registry.GetManager(GameMode::Default).Init("1", MakeLevel(3, 3, {{1, 1, 1, 2}}), 3);
    bool isDone = false;
    _appController.RemoveUserData.Raise([&] { isDone = true; });
    EXPECT_TRUE(isDone);
    engine::Tasks().Wait();
    EXPECT_FALSE(engine::Files().Exists(core::ApplicationUtils::SaveDirectory() / "gamesave"));
    EXPECT_EQ(registry.GetManager(GameMode::Default).LivesRemaining(), 0);
}

}  // namespace
}  // namespace gameplay
