#include "gameplay/MakeLevel.h"
#include "gameplay/board/PlayedLevel.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

using engine::Vec2;

TEST(GameBoard, TheFallbackLevelIsPlayedToItsEndByTouches) {
    for (const char* device : {"phone", "tablet"}) {
        SCOPED_TRACE(device);
        PlayedLevel play({.Device = device});
        int moves = 0;
        while (!play.Board->NoArrowsLeft() && moves < 100) {
            const auto free = play.Board->GetReleasableArrows();
            ASSERT_FALSE(free.empty());
            play.Told();
            play.TapArrow(free[0]);
            play.App.Run(0.05);
            ++moves;
            EXPECT_FLOAT_EQ(play.Game->LevelProgress(), static_cast<float>(moves) / 15);
        }
        EXPECT_EQ(moves, 15);
        EXPECT_EQ(play.Told(), "tick prepare completed close win click ");
        play.App.Run(2);
        EXPECT_EQ(play.Told(), "won ");
        EXPECT_FALSE(play.Save.HasSavedGame());
    }
}

/// Four arrows around the field, each in the way of the one before: every dot at the edge belongs to one that
/// answers a tap and stays.
LevelData Ring(int width, int height) {
    return MakeLevel(width,
        height,
        {{1, 1, width - 1, 1}, {width, 1, width, height - 1}, {width, height, 2, height}, {1, height, 1, 2}});
}

TEST(GameBoard, EveryDotAtTheEdgesCanBeTapped) {
    for (const char* device : {"phone", "narrow", "tablet"}) {
        SCOPED_TRACE(device);
        PlayedLevel play({.Device = device, .Level = Ring(10, 13)});
        const engine::Tracked owner;
        int tapped = -1;
        play.Board->ArrowMoveWrong.Add(owner, [&](int arrow, bool) { tapped = arrow; });
        const auto tapAll = [&](const char* when) {
            SCOPED_TRACE(when);
            for (int arrow = 0; arrow < 4; ++arrow) {
                for (const GridIndex dot : play.Board->Rules()->Dots(arrow)) {
                    tapped = -1;
                    play.App.Tap(play.PointOf(dot));
                    EXPECT_EQ(tapped, arrow) << dot.X << " " << dot.Y;
                }
            }
        };
        const Vec2 middle = play.PointOf({5, 6});
        tapAll("at first");
        play.App.Pinch(middle, 200, 90);
        play.App.Run(0.5);
        tapAll("zoomed out");
        play.App.Drag(middle, middle + Vec2{30, -40});
        play.App.Run(2);
        tapAll("and moved");
    }
}

TEST(GameBoard, ALevelBeginsWholeAsLongAsItsDotsCanBeTapped) {
    const struct {
        const char* Name;
        int Width, Height;
        bool IsWhole;
    } cases[] = {
        {"small", 5, 7, true},
        {"usual", 14, 17, true},
        {"a picture", 16, 15, true},
        {"large", 20, 28, false},
    };
    for (const auto& [name, width, height, isWhole] : cases) {
        SCOPED_TRACE(name);
        PlayedLevel play({.Level = Ring(width, height)});
        const Vec2 first = play.PointOf({0, 0}), last = play.PointOf({width - 1, height - 1});
        EXPECT_EQ(first.X > 0 && last.X < 375, isWhole);
        EXPECT_GT((last.X - first.X) / static_cast<float>(width - 1), 22) << "units between dots";
    }
}

TEST(GameBoard, FingersAndWheelMoveTheView) {
    PlayedLevel play({.Level = Ring(30, 40)});
    const auto unit = [&] { return play.PointOf({1, 0}).X - play.PointOf({0, 0}).X; };
    const Vec2 middle = play.PointOf({15, 20});

    const float before = unit();
    play.App.Pinch(middle, 200, 120);
    play.App.Run(0.2);
    EXPECT_LT(unit(), before * 0.8f);
    const float zoomedOut = unit();
    play.App.Wheel(middle, 2);
    play.App.Run(0.2);
    EXPECT_NEAR(unit(), zoomedOut * 1.2f, 0.01f);
    EXPECT_EQ(play.Save.ZoomCount(), 2);

    const auto place = [&] { return play.PointOf({15, 20}); };
    const Vec2 start = place();
    play.App.Drag(middle, middle + Vec2{0, 60}, 0.15);
    const Vec2 released = place();
    EXPECT_NEAR(released.Y - start.Y, 60, 12) << "the field goes with the finger";
    play.App.Run(0.2);
    const Vec2 gliding = place();
    EXPECT_GT(gliding.Y, released.Y + 10) << "and glides on";
    play.App.Run(3);
    const Vec2 stopped = place();
    play.App.Run(1);
    EXPECT_EQ(place(), stopped);
    EXPECT_EQ(play.Told(), "") << "nothing of it was a tap";
}

TEST(GameBoard, ASecondTapOnAnArrowThatHasJustLeftCostsNothing) {
    // The upper one may leave; the one below it may not.
    PlayedLevel play({.Level = MakeLevel(9, 9, {{3, 4, 5, 4}, {3, 5, 5, 5}, {7, 5, 7, 9}})});
    const Vec2 between = play.PointOf({3, 3}) * 0.6f + play.PointOf({3, 4}) * 0.4f;
    play.App.Tap(between);
    play.App.Run(0.1);
    play.App.Tap(between);
    EXPECT_FALSE(play.Board->Rules()->IsOnField(0));
    EXPECT_EQ(play.Save.LivesRemaining(), 3);
    play.App.Run(0.4);
    play.App.Tap(between);
    EXPECT_EQ(play.Save.LivesRemaining(), 2) << "later it is meant for the other one";
}

TEST(GameBoard, ABounceEndsAtTheEdgeOfTheArrowInTheWay) {
    // From the left towards an upright arrow, two dots of free way between them.
    PlayedLevel play({.Level = MakeLevel(9, 9, {{1, 5, 3, 5}, {6, 1, 6, 9}})});
    const auto* mesh = engine::FindFirst<ArrowRendererView>()->Get<engine::MeshView>()->Mesh.get();
    const auto tip = [&] {
        float most = -100;
        for (const engine::MeshCorner& corner : mesh->Corners) {
            if (std::fabs(corner.At.Y) > 0.01f) continue;  // the upright one has no corner here
            most = std::max(most, corner.At.X - corner.FromMiddle.X + corner.Radius);
        }
        return most;
    };
    const float atRest = tip();
    play.TapArrow(0);
    play.App.Run(0.15 - 1.0 / 60);                       // the tap took a frame
    const float edge = 1 - play.Board->LineWidth() / 2;  // column 6 of 9 is at 1
    float furthest = tip();
    for (int i = 0; i < 20; ++i) {
        play.App.Step(0.002);
        furthest = std::max(furthest, tip());
    }
    EXPECT_NEAR(furthest, edge, 0.005f);
    play.App.Run(0.3);
    EXPECT_NEAR(tip(), atRest, 0.001f);
}

TEST(GameBoard, AHintBringsItsArrowIntoView) {
    // Only the one in the far corner may leave.
    const LevelData level = MakeLevel(30, 40, {{29, 38, 29, 39}, {1, 1, 2, 1}, {4, 1, 3, 1}});
    for (const bool isTappedOnTheWay : {false, true}) {
        PlayedLevel play({.Level = level});
        const auto isSeen = [&] {
            const Vec2 point = play.PointOf({28, 38});
            return point.X > 0 && point.X < 375;
        };
        play.App.Pinch(play.PointOf({15, 20}), 100, 300);
        play.App.Run(0.5);
        EXPECT_FALSE(isSeen());
        EXPECT_TRUE(play.Controller->IsHintAvailable());
        EXPECT_TRUE(play.Controller->ShowHint());
        EXPECT_FALSE(play.Controller->IsHintAvailable());
        EXPECT_EQ(play.Save.HintsUsed(), 1);
        play.App.Run(0.7);
        if (isTappedOnTheWay) play.TapArrow(0);
        play.App.Run(0.5);
        EXPECT_TRUE(isSeen());
        EXPECT_GT(play.PointOf({29, 38}).X, 330) << "no empty sheet beside the field";
        EXPECT_EQ(play.Board->Rules()->IsOnField(0), !isTappedOnTheWay);
        EXPECT_EQ(
            play.Save.Model()->Arrows[0].State, isTappedOnTheWay ? ArrowState::Solved : ArrowState::Hint);
    }
}

TEST(GameBoard, HintsInARowAreAllShown) {
    PlayedLevel play({.Level = MakeLevel(30, 40, {{29, 38, 29, 39}, {2, 1, 1, 1}})});
    play.App.Pinch(play.PointOf({15, 20}), 100, 300);
    play.App.Run(0.5);
    EXPECT_TRUE(play.Controller->ShowHint());
    play.App.Run(0.3);  // the view is still on its way to the first one
    EXPECT_TRUE(play.Controller->ShowHint());
    play.App.Run(2);
    for (const engine::MeshCorner& corner :
        engine::FindFirst<ArrowRendererView>()->Get<engine::MeshView>()->Mesh->Corners) {
        ASSERT_EQ(corner.Color, ArrowController::ColorOf(ArrowState::Hint).ToBytes());
    }
}

TEST(GameBoard, GuideLinesStayUntilAnArrowLeaves) {
    PlayedLevel play({.Level = MakeLevel(5, 5, {{1, 1, 2, 1}, {4, 1, 4, 3}, {1, 5, 2, 5}})});
    const auto* lines = engine::FindFirst<LineRendererView>();
    play.Controller->SwitchGrid(true);
    EXPECT_EQ(lines->Count(), 3);
    play.TapArrow(0);  // in vain
    EXPECT_EQ(lines->Count(), 3);
    const engine::Tracked owner;
    bool isDisabled = false;
    play.Board->GridDisabled.Add(owner, [&] { isDisabled = true; });
    play.TapArrow(1);
    EXPECT_EQ(lines->Count(), 0);
    EXPECT_TRUE(isDisabled) << "so that its button can go back";
    EXPECT_EQ(play.Save.GridSwitches(), 1);
}

}  // namespace
}  // namespace gameplay
