#include "gameplay/board/ReleaseRules.h"

#include "gameplay/records/LevelDataDummy.h"
#include "tests/gameplay/MakeLevel.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

using Corners = std::vector<std::vector<std::int32_t>>;

TEST(ReleaseRules, AnArrowLeavesWhenNoOtherLiesBeforeItsHead) {
    const struct {
        const char* Name;
        Corners Arrows;  // on a field of 5 x 5; the first one is tapped
        int Blocker;     // none: -1
        GridIndex At;
    } cases[] = {
        {"the head is at the edge", {{1, 2, 1, 1}}, -1, {}},
        {"free up to the edge", {{1, 1, 3, 1}, {1, 2, 5, 2}}, -1, {}},
        {"blocked by the next dot", {{1, 1, 2, 1}, {3, 2, 3, 1}}, 1, {2, 0}},
        {"blocked from afar by the nearer of two", {{3, 5, 3, 4}, {1, 1, 5, 1}, {1, 2, 5, 2}}, 2, {2, 1}},
        {"an arrow behind it", {{3, 1, 2, 1}, {4, 1, 5, 1}}, -1, {}},
        {"its own body", {{3, 1, 3, 3, 1, 3, 1, 2, 2, 2}}, -1, {}},
    };
    for (const auto& [name, arrows, blocker, at] : cases) {
        SCOPED_TRACE(name);
        const ReleaseRules rules(MakeLevel(5, 5, arrows));
        const auto found = rules.FindBlocker(0);
        EXPECT_EQ(found ? found->Arrow : -1, blocker);
        if (found) {
            EXPECT_EQ(found->Dot, at);
        }
        EXPECT_EQ(rules.CanLeave(0), blocker < 0);
    }
}

TEST(ReleaseRules, WhoHasLeftBlocksNobody) {
    LevelData level = MakeLevel(4, 1, {{1, 1, 2, 1}, {3, 1, 4, 1}});
    ReleaseRules rules(level);
    EXPECT_EQ(rules.Releasable(), std::vector{1});
    rules.Remove(1);
    rules.Remove(1);  // a second tap while it slides away
    EXPECT_EQ(rules.Releasable(), std::vector{0});
    rules.Remove(0);
    EXPECT_TRUE(rules.IsEmpty());

    level.Arrows[1].State = ArrowState::Solved;  // as a saved game holds it
    EXPECT_TRUE(ReleaseRules(level).CanLeave(0));
    level.Arrows[1].State = ArrowState::Hint;
    EXPECT_FALSE(ReleaseRules(level).CanLeave(0));
}

TEST(ReleaseRules, ArrowsThatCantBePlacedAreLeftOut) {
    std::vector<std::int32_t> toAndFro;
    for (int i = 0; i < 100; ++i) toAndFro.insert(toAndFro.end(), {1, 3, 5, 3});
    const struct {
        const char* Name;
        std::vector<std::int32_t> Corners;
    } cases[] = {
        {"no corners", {}},
        {"one corner and a half", {2, 2, 3}},
        {"off the field", {1, 1, 6, 1}},
        {"column 0", {0, 1, 2, 1}},
        {"a last segment without length", {1, 1, 3, 1, 3, 1}},
        {"a slanted last segment", {1, 1, 3, 1, 4, 2}},
        {"to and fro without end", toAndFro},
    };
    for (const auto& [name, corners] : cases) {
        SCOPED_TRACE(name);
        const ReleaseRules rules(MakeLevel(5, 5, {corners, {1, 1, 1, 2}}));
        EXPECT_FALSE(rules.IsPlaced(0));
        EXPECT_FALSE(rules.CanLeave(0));
        EXPECT_EQ(rules.Releasable(), std::vector{1});
    }
    for (const int side : {0, -3, LevelData::MaxFieldSide + 1, 2'000'000'000}) {
        EXPECT_TRUE(ReleaseRules(MakeLevel(side, 5, {{1, 1, 1, 2}})).IsEmpty()) << side;
    }
}

TEST(LevelDataDummy, CanBePlayedToTheEndInItsKnownOrder) {
    ReleaseRules rules{LevelDataDummy(LevelDifficulty::Easy)};
    for (const int arrow : {0, 10, 5, 1, 9, 6, 7, 8, 3, 2, 11, 12, 13, 14, 4}) {
        EXPECT_TRUE(rules.CanLeave(arrow)) << arrow;
        rules.Remove(arrow);
    }
    EXPECT_TRUE(rules.IsEmpty());
}

}  // namespace
}  // namespace gameplay
