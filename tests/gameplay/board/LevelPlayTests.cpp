#include "gameplay/board/LevelPlay.h"

#include "engine/debug/TestApp.h"
#include "gameplay/records/GameSaveDataManager.h"
#include "tests/core/TestServices.h"
#include "tests/gameplay/MakeLevel.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

using enum LevelPlay::Phase;

TEST(LevelPlay, ALevelIsLostOnceByTheBounceOfTheLastHeart) {
    // A ring in which nobody may leave.
    const LevelData level = MakeLevel(6, 6, {{1, 1, 4, 1}, {5, 1, 5, 4}, {5, 5, 2, 5}, {1, 5, 1, 2}});
    const struct {
        const char* Name;
        std::vector<int> Taps;
        std::vector<int> Ends;  // of their bounces
        int LostAt;             // which of these; -1: none
        LevelPlay::Phase After;
    } cases[] = {
        {"one heart is left", {0, 0, 0}, {0, 0, 0}, -1, Playing},
        {"all three bounce", {0, 1, 2}, {0, 1}, -1, Losing},
        {"until the last one rests", {0, 1, 2}, {0, 1, 2}, 2, Lost},
        {"tapped on and on", {0, 1, 2, 3, 2, 0}, {0, 1, 2, 3, 2, 0}, 2, Lost},
    };
    for (const auto& [name, taps, ends, lostAt, after] : cases) {
        SCOPED_TRACE(name);
        engine::TestApp app;
        core::TestServices services;
        core::LocalStorage storage;
        GameSaveDataManager save("level", storage);
        save.Init("1", level, 3);
        LevelPlay play(save);
        for (const int arrow : taps) {
            if (play.Tap(arrow).IsNewMistake) save.WrongMove();
        }
        int answered = -1;
        for (int i = 0; i < static_cast<int>(ends.size()); ++i) {
            if (!play.BounceEnded(ends[i])) continue;
            EXPECT_EQ(answered, -1) << "it is lost already";
            answered = i;
        }
        EXPECT_EQ(answered, lostAt);
        EXPECT_EQ(play.PhaseNow(), after);
        save.SecondChanceUsed(3);
        EXPECT_EQ(play.PhaseNow(), Playing);
    }
}

}  // namespace
}  // namespace gameplay
