#include "shell/startup/OpenWindow.h"

#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "tests/TempFolder.h"
#include "tests/shell/StartedGame.h"
#include "ui/windows/WindowsManager.h"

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

TEST(OpenWindow, ThePopupThatTellsOfFailuresIsTriedOnceWhenItFailsItself) {
    const TempFolder assets;
    const auto spoil = [&](engine::TestApp&) {
        engine::Paths().ShippedFirst = assets.Path();
        EXPECT_TRUE(engine::Files().Write(assets.Path() + "/popups/popup.xml",
            "<Node name='popup'><Rect/><Canvas/><TouchReceiver/><QuellPopupView/></Node>"));
    };
    StartedGame game({}, {.Open = "no_internet"}, spoil);
    int failures = 0;
    const engine::Tracked owner;
    ui::WindowsManager::Static().OpeningFailed.Add(owner, [&](ui::IWindowsManager&) { ++failures; });
    EXPECT_EQ(game.Play("wait @main_screen\nwait 3"), "");
    EXPECT_EQ(failures, 2) << "the asked one, and the one that tells of it";
}

}  // namespace
}  // namespace shell
