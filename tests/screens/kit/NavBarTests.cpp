#include "screens/ScreenTest.h"
#include "screens/kit/NavBarController.h"

#include <gtest/gtest.h>

namespace screens {
namespace {

using enum NavBarButtonType;

TEST(NavBar, TellsItsWindowWhichButtonWasTapped) {
    ScreenApp app;
    auto& bar = *engine::Instantiate(*engine::FindTemplate("screens/kit/nav_bar"), &app.Windows->GetNode())
                     .Get<NavBarController>();
    bar.SetTitleKey("game_screen_hint");
    bar.SetIsInteractable(false);
    bar.SetButtons({LeftArrowBack}, {Settings, LeftArrowBack});
    std::string told;
    bar.Subscribe([&](NavBarButtonType type) { told += std::string(engine::NameOf(type)) + " "; });
    bar.Subscribe([&](NavBarButtonType) { told += "wrong "; });
    app.App.Step();
    app.App.Tap("left/leftArrowBack");
    EXPECT_EQ(told, "") << "new buttons are as dead as the bar";

    bar.SetIsInteractable(true);
    app.App.Tap("left/leftArrowBack");
    app.App.Tap("right/settings");
    app.App.Tap("right/leftArrowBack");
    EXPECT_EQ(told, "leftArrowBack settings leftArrowBack ");
    EXPECT_GT(engine::MiddleOf(*engine::FindShown("right/settings")).X,
        engine::MiddleOf(*engine::FindShown("right/leftArrowBack")).X)
        << "the first button on the right stands at the edge";
    const engine::Node& title = *engine::FindShown("nav_bar/title");
    EXPECT_FLOAT_EQ(engine::RectOf(title).Width(), 375 - 2 * (8 + 44 + 4 + 44)) << "it stays in the middle";

    bar.Unsubscribe();
    app.App.Tap("left/leftArrowBack");
    EXPECT_EQ(told, "leftArrowBack settings leftArrowBack ");
}

}  // namespace
}  // namespace screens
