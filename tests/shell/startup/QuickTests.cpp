#include "engine/scene/Scenes.h"
#include "gameplay/board/GameBoard.h"
#include "tests/TempFolder.h"
#include "tests/shell/StartedGame.h"
#include "ui/windows/IWindowsManager.h"

#include <gtest/gtest.h>

namespace shell {
namespace {

/// Whether a tap would send off an arrow now.
bool IsPlayable() {
    const auto* windows = core::ProjectContext::TryGetInstance<ui::IWindowsManager>();
    const auto* top = windows ? windows->GetTop() : nullptr;
    const auto* board = engine::FindFirst<gameplay::GameBoard>();
    return top && top->IsSubscribed() && board && !board->GetReleasableArrows().empty();
}

double SecondsUntilPlayable(StartedGame& game) {
    double seconds = 0;
    for (; !IsPlayable() && seconds < 10; seconds += 1.0 / 60) game.App.Step();
    return seconds;
}

// All that is left to the machine is reading files, which takes no time on this clock.
TEST(Quick, FromTheIconToTheBoard) {
    const TempFolder data;
    const auto start = [&] {
        StartedGame game({.Data = data.Path()});
        return SecondsUntilPlayable(game);
    };
    EXPECT_LT(start(), 3) << "the first time";
    EXPECT_LT(start(), 3) << "and when the player comes back";
}

TEST(Quick, FromNextToTheFirstTapThatCounts) {
    for (const int level : {12, 98}) {  // the one after that is the largest
        SCOPED_TRACE(level);
        StartedGame game;
        ASSERT_EQ(game.Play("wait @game_window\nlevel " + std::to_string(level) +
                            "\nwait 2\nat_once\nwait @buttons/next\nwait 3\ntap @buttons/next"),
            "");
        EXPECT_LT(SecondsUntilPlayable(game), 2.4);
    }
}

}  // namespace
}  // namespace shell
