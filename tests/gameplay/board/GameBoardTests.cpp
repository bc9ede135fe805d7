#include "engine/data/Json.h"
#include "engine/debug/Screenshot.h"
#include "engine/device/RawInput.h"
#include "engine/input/Input.h"
#include "platform/config/IConfigController.h"
#include "tests/TempFolder.h"
#include "tests/gameplay/MakeLevel.h"
#include "tests/gameplay/board/PlayedLevel.h"
#include "ui/themes/ThemeManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <set>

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
        EXPECT_EQ(play.Told(), "tick prepare completed close win arrow_click ");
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
    for (const char* device : {"phone", "tall", "narrow", "tablet"}) {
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

// ---- The field under a player's fingers. The board here is 375 units wide and 640 high, without fades.

TEST(GameBoard, TheFieldGoesWithTheFingerAndGlidesOn) {
    PlayedLevel play({.Level = Ring(30, 40)});
    const auto place = [&] { return play.PointOf({15, 20}); };
    const Vec2 middle{187, 400}, start = place();
    play.App.Press(middle);
    play.App.Move(middle + Vec2{0, 12});  // from here on it is a drag
    const Vec2 grabbed = place();
    for (int i = 1; i <= 8; ++i) {
        play.App.Move(middle + Vec2{0, 12.0f + 6 * static_cast<float>(i)});
        EXPECT_NEAR(place().Y, grabbed.Y + 6 * static_cast<float>(i), 0.1f);
    }
    play.App.Release(middle + Vec2{0, 60});
    const Vec2 released = place();
    play.App.Run(0.2);
    EXPECT_GT(place().Y, released.Y + 20);
    EXPECT_FLOAT_EQ(place().X, start.X);
    play.App.Run(4);
    const Vec2 stopped = place();
    play.App.Run(1);
    EXPECT_EQ(place(), stopped);
    EXPECT_EQ(play.Told(), "") << "nothing of it was a tap";

    // A finger that rests before it lets go throws nothing.
    play.App.Press(middle);
    for (int i = 1; i <= 10; ++i) play.App.Move(middle - Vec2{0, 10 * static_cast<float>(i)});
    play.App.Run(0.3);
    const Vec2 resting = place();
    play.App.Release(middle - Vec2{0, 100});
    play.App.Run(0.5);
    EXPECT_NEAR(place().Y, resting.Y, 1);
}

TEST(GameBoard, TheFieldCanBeMovedAndZoomedUpToALimit) {
    const struct {
        const char* Name;
        LevelData Level;
        float Margin;  // the dots beyond the field that can be seen
        float Least;   // units between dots when it is zoomed out
    } cases[] = {
        {"one that fits", Ring(10, 13), 8, 640 / 34.34f},
        {"one that only just fits", Ring(20, 30), 15, 375 / 20.8f},
        {"a large one", Ring(30, 40), 20, 640 / 34.34f},
    };
    for (const auto& [name, level, margin, least] : cases) {
        SCOPED_TRACE(name);
        PlayedLevel play({.Level = level});
        const GridIndex last{level.FieldWidth - 1, level.FieldHeight - 1};
        const auto middle = [&] { return (play.PointOf({0, 0}) + play.PointOf(last)) / 2; };
        const auto distance = [&] {
            return (play.PointOf(last) - play.PointOf({0, 0})).X / static_cast<float>(last.X);
        };
        const Vec2 center{187.5f, 406};
        for (int i = 0; i < 4; ++i) play.App.Drag(center, center + Vec2{180, 300});
        play.App.Run(1);
        const Vec2 field{static_cast<float>(level.FieldWidth), static_cast<float>(level.FieldHeight)};
        const float seen = margin * std::min(1.0f, 320 / distance() / 9.3f);
        const Vec2 most = (field / 2 + Vec2{seen, seen}) * distance() - Vec2{320, 320};
        EXPECT_NEAR((middle() - center - most).Length(), 0, 1) << "there it stays";

        for (int i = 0; i < 8; ++i) play.App.Pinch(center, 300, 60);
        EXPECT_NEAR(distance(), least, 0.1);
        for (int i = 0; i < 8; ++i) play.App.Pinch(center, 60, 300);
        constexpr float closest = 640 / 12.0f;
        EXPECT_NEAR(distance(), closest, 0.5);
        play.App.Wheel(center, -2);
        EXPECT_NEAR(distance(), closest * 0.8f, 0.5);
        EXPECT_EQ(play.Save.ZoomCount(), 17);
    }
}

TEST(GameBoard, ATurnedTabletShowsWhatThePlayerLookedAt) {
    PlayedLevel play({.Device = "tablet", .Level = Ring(30, 40)});
    const Vec2 center{400, 600};
    play.App.Pinch(center, 100, 150);
    play.App.Drag(center, center + Vec2{100, 100});
    play.App.Run(3);
    const Vec2 before = play.PointOf({3, 3});
    for (int i = 0; i < 2; ++i) {
        play.App.Device().Turn();
        play.App.Run(0.5);
        const float board = engine::RectOf(play.Board->GetNode()).Width();
        EXPECT_GE(engine::RectOf(*engine::FindShown("board/picture")).Width(), board)
            << "cut off at its sides";
    }
    EXPECT_NEAR((play.PointOf({3, 3}) - before).Length(), 0, 1);
}

TEST(GameBoard, NoLevelCanBeMovedOutOfSight) {
    for (const auto& level : {Ring(5, 7), Ring(10, 13), Ring(18, 19)}) {
        PlayedLevel play({.Level = level});
        for (int i = 0; i < 8; ++i) play.App.Pinch({187, 406}, 60, 300);
        for (int i = 0; i < 8; ++i) play.App.Drag({10, 250}, {360, 600});
        play.App.Run(2);
        const Vec2 corner = play.PointOf({1, level.FieldHeight - 2});
        EXPECT_LT(corner.X, 375) << level.FieldWidth;
        EXPECT_LT(corner.Y, 726) << level.FieldWidth;
    }
}

TEST(GameBoard, TheMakersMayLetThePlayerSeeALargeFieldWhole) {
    struct RemoteZoom final : platform::IConfigController {
        bool IsConfigLoaded() const override { return true; }
        const std::string& GetParamDictionaryJson() const override { return Json; }
        bool Read(std::string_view, const engine::ValueType& type, void* value, Missing) const override {
            engine::ValueFromJson(type, value, *engine::Json::Parse(Json));
            return true;
        }
        const std::string Json = R"({"fullzoom_enable": 1})";
    } remote;
    PlayedLevel play({.Level = Ring(30, 40)});
    play.Services->Bind<platform::IConfigController>(remote);
    play.Board->OnResized();
    for (int i = 0; i < 8; ++i) play.App.Pinch({187, 400}, 300, 60);
    EXPECT_NEAR(play.PointOf({29, 0}).X - play.PointOf({0, 0}).X, 375 * 29 / 32.0, 2) << "a dot on each side";
}

TEST(GameBoard, NothingJumpsWhenAFingerJoinsOrLeaves) {
    PlayedLevel play({.Level = Ring(30, 40)});
    const GridIndex dots[] = {{10, 15}, {20, 25}};
    Vec2 before[] = {play.PointOf(dots[0]), play.PointOf(dots[1])};
    float most = 0;
    const auto look = [&] {
        for (int i = 0; i < 2; ++i) {
            const Vec2 now = play.PointOf(dots[i]);
            most = std::max(most, (now - std::exchange(before[i], now)).Length());
        }
    };
    // Each finger goes 4 units a frame; lines between them move no faster, those outside a little.
    const auto move = [&](int finger, Vec2& at, Vec2 way) {
        for (int i = 0; i < 10; ++i) {
            play.App.Move(at += way, finger);
            look();
        }
    };
    Vec2 one{100, 350}, two{280, 450};
    play.App.Press(one, 1);
    move(1, one, {4, 0});
    play.App.Press(two, 2);
    look();
    move(2, two, {4, 0});
    move(1, one, {-4, 0});
    play.App.Release(two, 2);
    look();
    move(1, one, {0, 4});
    const Vec2 resting = before[0];
    play.App.Run(0.5);
    look();
    EXPECT_EQ(before[0], resting) << "the finger that is left still holds it";
    play.App.Press(two, 2);
    look();
    play.App.Release(one, 1);
    look();
    play.App.Release(two, 2);
    look();
    EXPECT_GT(most, 3.5f);
    EXPECT_LT(most, 8);
}

TEST(GameBoard, ALargeFieldIsSeenWholeForAMomentBeforeItsLevelBegins) {
    PlayedLevel play({.Level = Ring(30, 40), .Wait = 0});
    bool hasAppeared = false;
    play.Board->AppearAnimationFinished.Add(*play.Board, [&] { hasAppeared = true; });
    const auto width = [&] { return (play.PointOf({29, 0}) - play.PointOf({0, 0})).X; };
    play.App.Run(1.8);
    EXPECT_LT(width(), 375);
    EXPECT_FALSE(hasAppeared);
    play.App.Run(1.5);
    EXPECT_GT(width(), 375);
    EXPECT_TRUE(hasAppeared);
}

TEST(GameBoard, ASecondTapOnAnArrowThatHasJustLeftCostsNothing) {
    // The upper one may leave; the one below it may not.
    PlayedLevel play({.Level = MakeLevel(9, 9, {{3, 4, 5, 4}, {3, 5, 5, 5}, {7, 5, 7, 9}})});
    const Vec2 between = play.PointOf({3, 3}) * 0.6f + play.PointOf({3, 4}) * 0.4f;
    play.App.Tap(between);
    play.App.Run(0.4);
    play.App.Tap(between);
    EXPECT_FALSE(play.Board->Rules()->IsOnField(0));
    EXPECT_EQ(play.Save.LivesRemaining(), 3);
    play.App.Run(0.4);
    play.App.Tap(between);
    EXPECT_EQ(play.Save.LivesRemaining(), 2) << "later it is meant for the other one";
}

TEST(GameBoard, ATapBetweenTwoMeansTheOneThatMayLeave) {
    const struct {
        const char* Name;
        float Slip;  // from the blocked one towards the free one
        bool Leaves;
    } cases[] = {
        {"on the blocked one", 0, false},
        {"nearly on it", 0.25f, false},
        {"between them", 0.4f, true},
        {"on the free one", 1, true},
    };
    for (const auto& [name, slip, leaves] : cases) {
        SCOPED_TRACE(name);
        PlayedLevel play({.Level = MakeLevel(9, 9, {{3, 4, 5, 4}, {3, 5, 5, 5}, {7, 5, 7, 9}})});
        const Vec2 blocked = play.PointOf({3, 4}), free = play.PointOf({3, 3});
        for (int i = 0; i < 2; ++i) play.App.Tap(blocked + (free - blocked) * slip);  // by habit
        EXPECT_EQ(!play.Board->Rules()->IsOnField(0), leaves);
        EXPECT_EQ(play.Save.LivesRemaining(), leaves ? 3 : 2);
    }
}

TEST(GameBoard, OneFingerTapsAndTwoPinch) {
    struct Touch {
        double Down, Up;  // seconds
        float Slide = 0;  // units
        bool IsBeside = false;
    };
    const struct {
        const char* Name;
        Touch First, Second;
        std::array<bool, 2> AreTaps;
        int Zooms;
    } cases[] = {
        {"one after the other", {0, 0.1}, {0.15, 0.25}, {true, true}, 0},
        {"two that overlap for a moment", {0, 0.11}, {0.08, 0.19}, {false, false}, 1},
        {"a pinch that hardly moves", {0, 0.2, 3}, {0.03, 0.2}, {false, false}, 1},
        {"one that begins late", {0, 0.3}, {0.15, 0.3, 30}, {false, false}, 1},
        {"a finger joins a drag", {0, 0.4, 30}, {0.3, 0.35}, {false, false}, 1},
        {"a hand touches the edge during a tap", {0, 0.2}, {0.1, 0.4, 0, true}, {true, false}, 0},
        {"a thumb rests beside the board", {0, 0.4, 0, true}, {0.1, 0.2}, {false, false}, 0},
    };
    for (const auto& [name, first, second, areTaps, zooms] : cases) {
        SCOPED_TRACE(name);
        PlayedLevel play({.Level = MakeLevel(9, 9, {{2, 3, 1, 3}, {8, 7, 9, 7}, {5, 5, 5, 9}})});
        const Vec2 places[] = {play.PointOf({1, 2}), play.PointOf({7, 6})};
        const Touch touches[] = {first, second};
        for (int frame = 0; frame <= 60 * std::max(first.Up, second.Up) + 1; ++frame) {
            for (int i = 0; i < 2; ++i) {
                using enum engine::PointerPhase;
                const auto& [down, up, slide, isBeside] = touches[i];
                const int from = static_cast<int>(60 * down), to = static_cast<int>(60 * up);
                if (frame < from || frame > to) continue;
                const float share = static_cast<float>(frame - from) / static_cast<float>(to - from);
                const Vec2 at = (isBeside ? Vec2{180, 40} : places[i]) + Vec2{slide * share, 0};
                engine::RawEvents().Pointer.Raise(
                    {i + 1, frame == from ? Down : (frame == to ? Up : Move), at * engine::Device().Scale()});
            }
            play.App.Step();
        }
        for (int i = 0; i < 2; ++i) EXPECT_EQ(!play.Board->Rules()->IsOnField(i), areTaps[i]) << i;
        EXPECT_EQ(play.Save.ZoomCount(), zooms);
    }
}

TEST(GameBoard, ATapCountsWhateverTheFingersDidBefore) {
    const Vec2 one{150, 300}, other{230, 300};
    const struct {
        const char* Name;
        std::function<void(engine::TestApp&)> Do;
    } cases[] = {
        {"two let go while they moved the field",
            [&](auto& app) {
                app.Press(one, 1);
                app.Press(other, 2);
                for (float way = 10; way <= 60; way += 10) {
                    app.Move(one + Vec2{0, way}, 1);
                    app.Move(other + Vec2{0, way}, 2);
                }
                app.Release(one + Vec2{0, 60}, 1);
                app.Release(other + Vec2{0, 60}, 2);
            }},
        {"a call came while one rested on it",
            [&](auto& app) {
                app.Press(one, 2);
                engine::Input().CancelAll();
            }},
    };
    for (const auto& [name, act] : cases) {
        SCOPED_TRACE(name);
        PlayedLevel play({.Level = MakeLevel(9, 9, {{2, 3, 1, 3}, {5, 5, 5, 9}})});
        act(play.App);
        play.App.Run(0.5);
        const Vec2 place = play.PointOf({4, 4});
        play.TapArrow(0);
        play.App.Run(0.3);
        EXPECT_FALSE(play.Board->Rules()->IsOnField(0));
        EXPECT_EQ(play.PointOf({4, 4}), place) << "the field glides away";
    }
}

TEST(GameBoard, ATappedArrowGoesOutOfSightAndTheOthersStay) {
    PlayedLevel play({.Level = MakeLevel(9, 9, {{5, 3, 7, 3}, {5, 5, 7, 5}, {5, 7, 7, 7}})});
    const auto seen = [&] {
        const engine::Pixels screen = engine::TakeScreenshot();
        const auto besideDot = [&](GridIndex dot) {  // there can only be an arrow
            const Vec2 middle = (play.PointOf(dot) + play.PointOf({dot.X + 1, dot.Y})) / 2;
            const Vec2 at = middle * engine::Device().Scale();
            return screen.At(static_cast<int>(at.X), screen.Height - static_cast<int>(at.Y));
        };
        std::string arrows;
        for (const int row : {2, 4, 6}) arrows += besideDot({4, row}) != besideDot({0, row}) ? "=>" : "..";
        return arrows;
    };
    EXPECT_EQ(seen(), "=>=>=>");
    play.TapArrow(1);
    play.App.Run(1);
    EXPECT_EQ(seen(), "=>..=>");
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
        EXPECT_NEAR(play.PointOf({28, 38}).X, 187.5, 1);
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

TEST(GameBoard, ItFollowsTheTheme) {
    const TempFolder assets;
    const engine::Path themes = engine::Path(assets.Path()) / "themes";
    std::filesystem::create_directory(themes);
    std::ofstream(themes / "evening.xml")
        << "<ThemeSettings themeName='evening'>"
           "<colors><item key='arrow'>#00FF00</item></colors></ThemeSettings>";
    PlayedLevel play({.Level = Ring(5, 5), .Assets = assets.Path()});
    play.TapArrow(0);
    play.App.Run(1);
    ui::Themes().ShowTheme("evening");
    play.App.Step();
    std::set<std::uint32_t> colors;
    for (const auto& corner :
        engine::FindFirst<ArrowRendererView>()->Get<engine::MeshView>()->Mesh->Corners) {
        colors.insert(corner.Color);
    }
    EXPECT_EQ(colors,
        (std::set{
            engine::Color{0, 1, 0, 1}.ToBytes(), ArrowController::ColorOf(ArrowState::Mistake).ToBytes()}));
}

TEST(GameBoard, GuideLinesStayUntilAnArrowLeaves) {
    PlayedLevel play({.Level = MakeLevel(5, 5, {{1, 1, 2, 1}, {4, 1, 4, 3}, {1, 5, 2, 5}, {1, 2, 2, 2}})});
    const auto* lines = engine::FindFirst<LineRendererView>();
    play.TapArrow(3);  // in vain
    EXPECT_EQ(lines->Count(), 0) << "nobody has asked for them";
    play.Controller->SwitchGrid(true);
    EXPECT_EQ(lines->Count(), 4);
    play.TapArrow(0);  // in vain, too
    EXPECT_EQ(lines->Count(), 4);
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
