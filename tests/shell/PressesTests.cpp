#include "tests/shell/StartedGame.h"

#include <gtest/gtest.h>

namespace shell {
namespace {

TEST(Presses, OfTwoAtOnceTheFirstOneCounts) {
    StartedGame game;
    ASSERT_EQ(game.Play("wait @game_window\nwin_next 10\nwait 3\ntap @buttons/main\nwait @main_screen"), "");
    ASSERT_EQ(game.Play("settle\ntap @tab_bar/buttons/me\nsettle"), "");
    EXPECT_EQ(game.Play("tap @help\nback\nwait 1\nexpect @me\nexpect @native_screen"), "");
}

}  // namespace
}  // namespace shell
