#include "engine/debug/Player.h"
#include "tests/FeatureTest.h"

namespace gallery {
namespace {

struct Showcase : FeatureTest {
    Showcase() { Assets = Shipped / "gallery" / "showcase"; }
};

TEST_F(Showcase, BannersAndCardsGoWithThePlayerThroughTheGame) {
    const struct {
        const char *Device, *Language;
    } players[] = {{"phone", "en-US"}, {"narrow", "de"}, {"tablet", "ar"}};
    for (const auto& [device, language] : players) {
        SCOPED_TRACE(device);
        const TempFolder data;
        Start({.Device = device, .Language = language, .Data = data.Path()});
        EXPECT_EQ(Play("wait @game_window\nwait 4\nsolve\n"
                       "wait @collect_screen\nwait 1\ntap @collect\nwait 2\n"
                       "tap @buttons/main\nwait @main_screen\nsettle"),
            "");
        EXPECT_EQ(engine::FindAllShown("banners/strip/slots/daily").size(), 2u);
        EXPECT_EQ(Play("turn\nsettle\nexpect @slots/weekend\nturn\nsettle\n"
                       "tap @start\nwait @game_window\nwait 4\nsolve\nwait @collect_screen\nback\nwait 1\n"
                       "expect @collect_screen\ntap @collect\nwait 2\ntap @buttons/next\nwait @game_window"),
            "");
        Game.reset();
    }
}

}  // namespace
}  // namespace gallery
