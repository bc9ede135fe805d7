#include "tests/shell/StartedGame.h"

#include <gtest/gtest.h>

namespace shell {
namespace {

TEST(Presses, AHurriedPlayerGetsWhatTheyMeant) {
    for (const double pause : {0.0, 0.3}) {  // seconds: one window leaves, or the next one comes
        SCOPED_TRACE(pause);
        StartedGame game;
        ASSERT_EQ(game.Play("wait @game_window\nevents map hidden\nevents postcard hidden\n"
                            "events preparation hidden\nwin_next 10\nwait 3\ntap @buttons/main"),
            "");
        ASSERT_EQ(game.Play("wait @main_screen\nsettle\ntap @tab_bar/buttons/me\nsettle"), "");
        game.App.Tap("tab_bar/buttons/main");
        game.App.Run(pause);
        game.App.Tap("tab_bar/buttons/dailyChallenge");
        EXPECT_EQ(game.Play("wait 2\nexpect @dc_calendar"), "");
    }
}

TEST(Presses, OfTwoAtOnceTheFirstOneCounts) {
    StartedGame game;
    ASSERT_EQ(game.Play("wait @game_window\nwin_next 10\nwait 3\ntap @buttons/main\nwait @main_screen"), "");
    ASSERT_EQ(game.Play("settle\ntap @tab_bar/buttons/me\nsettle"), "");
    EXPECT_EQ(game.Play("tap @help\nback\nwait 1\nexpect @me\nexpect @native_screen"), "");
}

}  // namespace
}  // namespace shell
