#include "core/RegisterTypes.h"
#include "engine/data/Files.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Label.h"
#include "gallery/ui/ColorCube.h"
#include "gallery/ui/RegisterUiTypes.h"
#include "tests/shell/StartedGame.h"
#include "ui/RegisterTypes.h"
#include "ui/themes/ThemeManager.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <string>
#include <vector>

namespace gallery {
namespace {

/// Not a comparison: it fails when something can't be built or drawn. Who wants to look names a folder in
/// FLETCH_PICTURES.
TEST(Gallery, OfTheEngineIsDrawnOnEveryDevice) {
    const char* pictures = std::getenv("FLETCH_PICTURES");
    for (const char* device : {"phone", "narrow", "tablet"}) {
        engine::TestApp app({.Device = device});
        RegisterUiTypes();
        engine::Scenes().Load("gallery/engine_gallery");
        app.Run(0.8);
        for (const char* page : {"shapes", "controls", "texts"}) {
            app.Tap(std::string("tabs/") + page);
            app.Run(0.2);
            app.Shot((pictures ? pictures : app.Data()) + "/gallery-" + device + "-" + page + ".png");
            EXPECT_GT(engine::Screen().Draws(), 5u);
            EXPECT_LT(engine::Screen().Draws(), 60u);
        }
    }
}

/// Pictures of all pages of the gallery, the theme chosen before its start or by its own button.
std::vector<std::string> EveningPictures(bool changesWhileOpen) {
    engine::TestApp app({.Device = "narrow"});
    core::RegisterTypes();
    ui::RegisterTypes();
    RegisterUiTypes();
    if (!changesWhileOpen) ui::Themes().SetTheme(1);
    engine::Scenes().Load("gallery/ui_gallery");
    app.Run(0.1);
    if (changesWhileOpen) app.Tap("buttons/list/theme");
    std::vector<std::string> pictures;
    for (const char* tab : {"me", "dailyChallenge", "customButton1", "main"}) {
        app.Tap("tab_bar/buttons/" + std::string(tab));
        app.Run(0.5);
        app.Shot(app.Data() + "/page.png");
        pictures.push_back(*engine::Files().Read(app.Data() + "/page.png"));
    }
    return pictures;
}

// Whatever paints itself from the theme and doesn't follow it shows up here.
TEST(Gallery, AThemeChangedWhileItIsOpenLooksLikeOneFromTheStart) {
    const auto before = EveningPictures(false), during = EveningPictures(true);
    for (std::size_t i = 0; i < before.size(); ++i) EXPECT_TRUE(before[i] == during[i]) << "page " << i;
}

TEST(Gallery, ColorsInTheCubeAreDraggedToOthers) {
    engine::TestApp app;
    core::RegisterTypes();
    ui::RegisterTypes();
    RegisterUiTypes();
    engine::Scenes().Load("gallery/color_cube");
    app.Run(0.1);
    const auto codes = [] { return engine::FindShown("codes")->Get<engine::Label>()->Text; };
    const std::string before = codes();
    EXPECT_EQ(before.substr(0, 7), "#F2B84B");
    const engine::Vec2 middle = engine::MiddleOf(*engine::FindShown("cube"));
    app.Drag(middle + engine::Vec2{0, 165}, middle + engine::Vec2{0, 120});
    EXPECT_EQ(codes(), before) << "this turns the cube";
    const auto& cube = *engine::FindShown("cube")->Get<ColorCube>();
    const engine::Vec2 point = middle + cube.PlaceOf(cube.Shapes()[0].Points[0]).OnScreen();
    app.Drag(point, point + engine::Vec2{0, 300});
    EXPECT_NE(codes().substr(0, 7), "#F2B84B");
    EXPECT_EQ(codes().substr(7), before.substr(7)) << "one point alone";
}

// F5 loads a gallery anew, and one leads to others. Their windows and banners end with them.
TEST(Gallery, EachMayFollowAnother) {
    shell::StartedGame game({}, {.Open = "features_gallery"});
    EXPECT_EQ(game.Play("wait 5\ntap @buttons/Medals\nwait 1"), "");
    for (int i = 0; i < 2; ++i) {
        engine::Scenes().Load("gallery/events_gallery");
        game.App.Run(2);
    }
    EXPECT_EQ(
        game.Play("tap @buttons/screen\nwait 2\ntap @safe_area/info\nwait 1\nexpect @event_tutorial"), "");
}

}  // namespace
}  // namespace gallery
