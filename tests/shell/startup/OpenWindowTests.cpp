#include "shell/startup/OpenWindow.h"

#include "shell/StartedGame.h"
#include "ui/windows/IWindowsManager.h"

#include <gtest/gtest.h>

namespace shell {
namespace {

TEST(OpenWindow, EachCanBeSeenWithoutPlayingUpToIt) {
    for (const char* window : {"main_screen",
             "game_screen",
             "win_screen",
             "rewarded_popup",
             "no_internet",
             "something_wrong",
             "awards_screen",
             "dc_calendar",
             "dc_tutorial",
             "dc_get_award"}) {
        for (const char* device : {"phone", "tablet"}) {
            SCOPED_TRACE(std::string(window) + " on a " + device);
            StartedGame game({.Device = device}, {.Open = window});
            EXPECT_TRUE(LetFirstScreenAppear());
            const auto* top = game.Get<ui::IWindowsManager>().GetTop();
            ASSERT_NE(top, nullptr);
            EXPECT_EQ(top->ScreenId(), window);
            EXPECT_TRUE(top->IsSubscribed()) << "it takes touches";
        }
    }
}

TEST(OpenWindow, AWrongNameStartsTheGameAsUsual) {
    StartedGame game({}, {.Open = "no_such_screen"});
    EXPECT_EQ(game.Play("wait @game_window"), "");
}

}  // namespace
}  // namespace shell
