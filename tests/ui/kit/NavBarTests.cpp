#include "tests/ui/kit/KitTest.h"
#include "ui/kit/NavBarController.h"

namespace ui {
namespace {

using enum NavBarButtonType;

class NavBarTest : public KitTest {};

TEST_F(NavBarTest, TellsItsWindowWhichButtonWasTapped) {
    auto& bar = Make<NavBarController>("kit/nav_bar");
    bar.SetTitleKey("game_screen_hint"_text);
    bar.SetIsInteractable(false);
    bar.SetButtons({LeftArrowBack}, {Settings, LeftArrowBack});
    std::string told;
    bar.Subscribe([&](NavBarButtonType type) { told += std::string(engine::NameOf(type)) + " "; });
    bar.Subscribe([&](NavBarButtonType) { told += "wrong "; });
    _app.Step();
    _app.Tap("left/leftArrowBack");
    EXPECT_EQ(told, "") << "new buttons are as dead as the bar";

    bar.SetIsInteractable(true);
    _app.Tap("left/leftArrowBack");
    _app.Tap("right/settings");
    _app.Tap("right/leftArrowBack");
    EXPECT_EQ(told, "leftArrowBack settings leftArrowBack ");
    EXPECT_GT(engine::MiddleOf(*engine::FindShown("right/settings")).X,
        engine::MiddleOf(*engine::FindShown("right/leftArrowBack")).X)
        << "the first button on the right stands at the edge";
    const engine::Node& title = *engine::FindShown("nav_bar/title");
    EXPECT_FLOAT_EQ(engine::RectOf(title).Width(), 375 - 2 * (8 + 44 + 4 + 44)) << "it stays in the middle";

    bar.Unsubscribe();
    _app.Tap("left/leftArrowBack");
    EXPECT_EQ(told, "leftArrowBack settings leftArrowBack ");
}

TEST_F(NavBarTest, HasEveryButtonThatAWindowCanAskFor) {
    auto& bar = Make<NavBarController>("kit/nav_bar");
    std::string told;
    bar.Subscribe([&](NavBarButtonType type) { told = engine::NameOf(type); });
    for (const auto& [type, name] : engine::NamesOf<NavBarButtonType>()) {
        if (type == Undefined) continue;
        bar.SetButtons({type});
        _app.Run(0.5);
        _app.Tap("left/" + std::string(name));
        EXPECT_EQ(told, name);
    }
}

}  // namespace
}  // namespace ui
