#include "gameplay/records/UserProfileManager.h"
#include "tests/FeatureTest.h"

#include <filesystem>

namespace shell {
namespace {

struct Update : FeatureTest {};

/// The folder `player` is what somebody has saved with version 1.0.0. Never change it. If this test fails,
/// the next version takes something from all players.
TEST_F(Update, FindsAllThatThePlayerHas) {
    std::filesystem::copy(
        Shipped.parent_path() / "tests/shell/player", Data(), std::filesystem::copy_options::recursive);
    Start();
    EXPECT_EQ(Play("wait @main_screen\nsettle\nexpect @start \"Continue\"\nexpect @start \"Level 7\"\n"
                   "expect @tournament_banner \"Points: 12\""),
        "");
    EXPECT_FALSE(Game->Get<gameplay::UserProfileManager>().IsMusic());
    EXPECT_EQ(
        Play("tap @tab_bar/buttons/dailyChallenge\nsettle\nexpect @dc_calendar \"1/31\"\nback\nsettle"), "");
    EXPECT_EQ(Play("tap @tab_bar/buttons/me\nsettle\ntap @awards\nsettle\n"
                   "expect @award/texts/line/text#2 \"Complete\"\ntap @segment \"Events\"\nsettle\n"
                   "expect @award#6\nback\nsettle"),
        "")
        << "two cups, a medal and a lantern";
    EXPECT_EQ(
        Play("event map\nsettle\nexpect @safe_area/play \"Continue\"\nexpect @safe_area/play \"Level 9\""),
        "");
}

}  // namespace
}  // namespace shell
