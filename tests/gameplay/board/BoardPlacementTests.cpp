#include "gameplay/board/BoardPlacement.h"

#include "tools/levels/Onlookers.h"

#include <gtest/gtest.h>

#include <cmath>

namespace gameplay {
namespace {

using engine::Vec2;

// The room for the field on these devices.
constexpr Vec2 Phone = tools::Screens[0].Open, Narrow = tools::Screens[1].Open,
               Tablet = tools::Screens[2].Open;
constexpr Vec2 Tall{360, 505}, TurnedTablet{620, 497};

TEST(BoardPlacement, AFieldStandsWholeAsLongAsItsDotsCanBeTapped) {
    const struct {
        const char* Name;
        Vec2 Open, Field;
        bool IsWhole;
        float Least, Most;  // units between dots that a player would find right
    } cases[] = {
        {"the first level isn't blown up", Phone, {5, 7}, true, 38, 44},
        {"the usual size", Phone, {10, 13}, true, 32, 36},
        {"a wide picture", Phone, {20, 15}, true, 18, 19},
        {"a tall one", Phone, {18, 26}, true, 19, 20},
        {"a wide one on the usual phone", Tall, {20, 15}, true, 17, 18},
        {"too large by two rows", Phone, {20, 30}, false, 22, 27},
        {"small on a small phone", Narrow, {5, 7}, true, 30, 36},
        {"just as large as it may be", Narrow, {18, 18}, true, 17, 18},
        {"a day of the calendar there", Narrow, {14, 17}, true, 19, 20},
        {"too wide", Narrow, {20, 11}, false, 22, 27},
        {"too high, so it is as wide as the screen", Narrow, {14, 20}, false, 20, 24},
        {"tablets have room", Tablet, {10, 13}, true, 50, 60},
        {"even for the largest", Tablet, {20, 30}, true, 28, 32},
        {"but not when turned", TurnedTablet, {20, 30}, false, 22, 27},
    };
    for (const auto& [name, open, field, isWhole, least, most] : cases) {
        SCOPED_TRACE(name);
        const BoardPlacement placement{field, open};
        const float distance = placement.FirstDistance();
        EXPECT_EQ(placement.StandsWhole(), isWhole);
        EXPECT_GE(distance, least);
        EXPECT_LE(distance, most);

        const Vec2 lines = (field - Vec2{1, 1}) * distance;  // from the first dot to the last
        if (isWhole) {
            EXPECT_GE((open.X - lines.X) / 2, 0.8f * distance) << "air at the sides";
            EXPECT_GE((open.Y - lines.Y) / 2, 0.39f * distance) << "and for the heads above and below";
        } else if (lines.X > open.X) {
            // The first column lies half a distance beyond the edge, or one and a half, or …
            const float beyond = (lines.X - open.X) / 2 / distance;
            EXPECT_NEAR(beyond - std::floor(beyond), 0.5f, 0.01f) << "the edge runs between two columns";
        }
        for (float row = (1 - field.Y) / 2; row < field.Y / 2; ++row) {
            const float beyond = std::fabs(row * distance + placement.FirstPlace()) - open.Y / 2;
            EXPECT_TRUE(beyond < 1 || beyond > 11) << "no row lies half in a fade";
        }
    }
}

}  // namespace
}  // namespace gameplay
