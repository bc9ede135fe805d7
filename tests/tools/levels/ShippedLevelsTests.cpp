#include "engine/base/Singletons.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/debug/TestApp.h"
#include "gameplay/board/CameraMoveController.h"
#include "gameplay/board/ReleaseRules.h"
#include "shell/startup/Start.h"
#include "tools/levels/LevelChecks.h"
#include "tools/levels/LevelFolder.h"
#include "tools/levels/Onlookers.h"
#include "tools/levels/Year.h"

#include <gtest/gtest.h>

namespace tools {
namespace {

std::filesystem::path Source() {
    return engine::Paths().Shipped.parent_path();
}

class ShippedLevels : public testing::Test {
protected:
    std::vector<gameplay::LevelData> Read() { return LevelFolder{Source() / "assets/levels"}.Read().Value(); }

private:
    engine::Singletons _singletons;  // for the files
};

TEST_F(ShippedLevels, KeepWhatThePlanPromises) {
    const auto shapes =
        ReadShapes(engine::Files().Read(Source() / "tools/levels/shapes.txt").Value()).Value();
    const auto plan =
        ReadPlan(engine::Files().Read(Source() / "tools/levels/plan.txt").Value(), shapes).Value();
    for (const auto& [level, text] : CheckLevels(Read(), plan)) ADD_FAILURE() << level << ": " << text;
}

TEST_F(ShippedLevels, OfTheCalendarRiseFromMondayToSunday) {
    const auto shapes =
        ReadShapes(engine::Files().Read(Source() / "tools/levels/shapes.txt").Value()).Value();
    const auto plan =
        ReadYear(engine::Files().Read(Source() / "tools/levels/daily.txt").Value(), shapes).Value();
    const auto levels = LevelFolder{Source() / "assets/dailychallenge/levels", true}.Read().Value();
    for (const auto& [level, text] : CheckDays(levels, plan)) ADD_FAILURE() << level << ": " << text;
}

// A player who taps whatever line comes next, blocked or not, until nothing is left.
TEST_F(ShippedLevels, CanBePlayedToTheEndOneTapAfterTheOther) {
    const auto levels = Read();
    ASSERT_GE(levels.size(), 200u);
    for (const gameplay::LevelData& level : levels) {
        gameplay::ReleaseRules field(level);
        int taps = 0;
        const int enough = field.ArrowCount() * field.ArrowCount();
        for (; !field.IsEmpty() && taps < enough; ++taps) {
            const int arrow = taps % field.ArrowCount();
            if (field.CanLeave(arrow)) field.Remove(arrow);
        }
        EXPECT_TRUE(field.IsEmpty()) << level.Id;
    }
}

gameplay::BoardPlacement PlacementOn(engine::TestApp& app) {
    shell::StartGame({.Open = "game_screen"});
    app.Run(8);
    return engine::FindShown("board")->Get<gameplay::CameraMoveController>()->Placement();
}

TEST(ShippedLevelsOnScreen, StandWholeOnTheUsualPhones) {
    for (const char* device : {"phone", "tall"}) {
        SCOPED_TRACE(device);
        engine::TestApp app({.Device = device});
        gameplay::BoardPlacement place = PlacementOn(app);
        ASSERT_GT(place.Open.Y, 0);
        const auto levels = LevelFolder{Source() / "assets/levels"}.Read().Value();
        for (const gameplay::LevelData& level : levels) {
            place.Field = {static_cast<float>(level.FieldWidth), static_cast<float>(level.FieldHeight)};
            EXPECT_TRUE(place.StandsWhole()) << level.Id;
        }
    }
}

// Slips are counted without a game.
TEST(ShippedLevelsOnScreen, HaveTheRoomThatFingersAreWatchedIn) {
    for (const auto& [device, name, open] : Screens) {
        SCOPED_TRACE(device);
        engine::TestApp app({.Device = device});
        const engine::Vec2 room = PlacementOn(app).Open;
        EXPECT_NEAR(room.X, open.X, 5);
        EXPECT_NEAR(room.Y, open.Y, 5);
    }
}

}  // namespace
}  // namespace tools
