#include "banners/cards/GameCard.h"

#include "banners/RegisterTypes.h"
#include "tests/screens/ScreenTest.h"

#include <gtest/gtest.h>

#include <string>

namespace banners {
namespace {

class GameCardTest : public testing::Test, protected screens::ScreenApp {
protected:
    GameCardTest() { RegisterTypes(); }

    engine::Node& AddScreen() {
        const auto screen =
            engine::ReadTemplate("<Node name='screen'><Rect anchors='0 0 1 1' size='0 0'/></Node>", "test");
        return engine::Instantiate(**screen, &Windows->GetNode());
    }
    void Show(engine::Node& screen, const std::string& name) {
        GameCard::ShowOver(screen,
            {.Message = {"common_ok"_text}, .Before = {{"common_ok"_text}}, .After = {{"common_done"_text}}},
            [this, name] { Told += name + ";"; });
    }
    std::string Told;
};

TEST_F(GameCardTest, EachReportsItsEndOnceAlsoWhenItsScreenClosesBefore) {
    engine::Node &closed = AddScreen(), &open = AddScreen();
    for (const char* name : {"first", "second", "third"}) Show(closed, name);
    Show(open, "other screen");
    App.Run(0.5);
    EXPECT_EQ(Told, "");
    engine::Destroy(closed);
    App.Run(0.1);
    EXPECT_EQ(Told, "first;second;third;");
    App.Run(10);
    EXPECT_EQ(Told, "first;second;third;other screen;");
}

TEST_F(GameCardTest, EachTakesItsTimeHoweverManyThereAre) {
    engine::Node& screen = AddScreen();
    for (const char* name : {"first", "second", "third", "fourth"}) Show(screen, name);
    App.Run(10.5);
    EXPECT_EQ(Told, "first;second;");
}

}  // namespace
}  // namespace banners
