#include "engine/run/Tasks.h"
#include "tests/gameplay/MakeLevel.h"
#include "tests/gameplay/board/PlayedLevel.h"

#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>

namespace gameplay {
namespace {

/// Four arrows, each in the way of the one before, and a free one.
LevelData Deadlock() {
    return MakeLevel(5, 5, {{1, 1, 4, 1}, {5, 1, 5, 4}, {5, 5, 2, 5}, {1, 5, 1, 2}, {3, 3, 3, 2, 2, 2}});
}

TEST(GameController, OnlyTheFirstMistakeOfAnArrowCostsALife) {
    const struct {
        const char* Name;
        std::vector<int> Taps;
        double Pause;  // between them; a bounce takes 0.3 seconds
        int Lives;
        const char* Told;  // after the last tap, and when its bounce is over
        const char* Later;
    } cases[] = {
        {"one arrow three times", {0, 0, 0}, 0.4, 2, "buzz arrow_wrong ", ""},
        {"and as fast as one can", {0, 0, 0}, 0.05, 2, "buzz arrow_wrong ", ""},
        {"three arrows", {0, 1, 2}, 0.4, 0, "buzz arrow_wrong ", "failed "},
        {"and one more", {0, 1, 2, 3}, 0.4, 0, "buzz arrow_wrong ", "failed "},
    };
    for (const auto& [name, taps, pause, lives, told, later] : cases) {
        SCOPED_TRACE(name);
        PlayedLevel play({.Level = Deadlock()});
        for (const int arrow : taps) {
            play.App.Run(pause);
            play.Told();
            play.TapArrow(arrow);
        }
        EXPECT_EQ(play.Save.LivesRemaining(), lives);
        EXPECT_EQ(play.Told(), told);
        play.App.Run(0.4);
        EXPECT_EQ(play.Told(), later);
    }
}

TEST(GameController, WhoSolvesTheLevelDuringABounceHasWon) {
    PlayedLevel play({.Level = MakeLevel(5, 5, {{1, 3, 2, 3}, {4, 4, 4, 2}})});
    play.Save.WrongMove();
    play.Save.WrongMove();
    play.TapArrow(0);  // costs the last life
    EXPECT_EQ(play.Save.LivesRemaining(), 0);
    play.TapArrow(1);
    play.TapArrow(0);
    play.App.Run(3);
    EXPECT_EQ(
        play.Told(), "buzz tick tick prepare completed close won win arrow_click arrow_click arrow_wrong ");
}

TEST(GameController, AKilledGameGoesOnWhereItWas) {
    // The killed one is this very test, started again in a program of its own.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    constexpr const char* variable = "FLETCH_KILLED_GAME";
    if (!std::getenv(variable)) {
        char folder[] = "/tmp/killed_XXXXXX";
        ::setenv(variable, ::mkdtemp(folder), 1);
    }
    const std::string folder = std::getenv(variable);
    const auto playAndDie = [&] {
        PlayedLevel play({.Data = folder});
        for (const int arrow : {0, 10, 3, 3}) {  // the last one is in the way
            play.TapArrow(arrow);
            play.App.Run(0.5);
        }
        play.Controller->ShowHint();
        play.Controller->SwitchGrid(true);
        engine::Tasks().Wait();  // the disk is quicker than a player
        ::raise(SIGKILL);
    };
    EXPECT_EXIT(playAndDie(), testing::KilledBySignal(SIGKILL), "");

    PlayedLevel play({.Data = folder, .Level = Deadlock()});
    ASSERT_EQ(play.Save.Model()->Arrows.size(), 15u) << "the saved level, not the new one";
    std::string states;
    for (const ArrowData& arrow : play.Save.Model()->Arrows)
        states += engine::NameOf<ArrowState>(arrow.State)[0];
    EXPECT_EQ(std::ranges::count(states, 'S'), 2);
    EXPECT_EQ(states[3], 'M');
    EXPECT_EQ(std::ranges::count(states, 'H'), 1);
    EXPECT_FALSE(play.Board->Rules()->IsOnField(0));
    EXPECT_EQ(play.Save.Moves(), 2u);
    EXPECT_EQ(play.Save.LivesRemaining(), 2);
    EXPECT_EQ(play.Save.HintsUsed() + play.Save.GridSwitches(), 2);
    EXPECT_FLOAT_EQ(play.Game->LevelProgress(), 2.0f / 15);
    play.Storage.RemoveUserData();
    EXPECT_EQ(play.Save.Model()->Arrows.size(), 15u) << "and still the one on the board";
    EXPECT_FALSE(play.Save.HasSavedGame());
    ::unsetenv(variable);
    std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace gameplay
