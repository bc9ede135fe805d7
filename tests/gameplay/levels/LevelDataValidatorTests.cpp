#include "gameplay/levels/LevelDataValidator.h"

#include "gameplay/records/LevelDataDummy.h"
#include "tests/gameplay/MakeLevel.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

using Faults = std::vector<std::string>;

LevelData With(LevelData level, void (*change)(LevelData&)) {
    change(level);
    return level;
}

TEST(LevelDataValidator, NamesEachFault) {
    std::vector<std::vector<std::int32_t>> pairs;  // 12 arrows, face to face in pairs
    for (int i = 0; i < 6; ++i) {
        const int row = 2 * i + 1;
        pairs.push_back({1, row, 2, row});
        pairs.push_back({4, row, 3, row});
    }
    const struct {
        const char* Name;
        LevelData Level;
        Faults Expected;
    } cases[] = {
        {"the fallback level", LevelDataDummy(LevelDifficulty::Easy), {}},
        {"no size, so no bounds", MakeLevel(0, 4, {{9, 1, 9, 3}}), {"FieldWidth must be >= 1, actual: 0"}},
        {"an absurd size",
            MakeLevel(4, 2'000'000'000, {{1, 1, 1, 1'900'000'000}}),
            {"FieldHeight must be <= 500, actual: 2000000000"}},
        {"no arrows", MakeLevel(4, 4, {}), {"Arrows list is null"}},
        {"values that no enum has",
            With(MakeLevel(4, 4, {{1, 1, 1, 2}}),
                [](LevelData& level) {
                    level.Difficulty = static_cast<LevelDifficulty>(9);
                    level.Arrows[0].State = static_cast<ArrowState>(-4);
                }),
            {"Difficulty value 9 is not a defined LevelDifficulty", "Arrow[0] has invalid state value -4"}},
        {"lists of odd and no length",
            MakeLevel(4, 4, {{1, 1, 2}, {}}),
            {"Arrow[0] Positions has odd length 3; coordinate pairs must be even-length",
                "Arrow[0] has less than two valid points (valid pairs: 1); cannot form a path",
                "Arrow[1] Positions is null"}},
        {"corners off the field",
            MakeLevel(4, 5, {{0, 2, 4, 2, 4, 6}}),
            {"Arrow[0] pair#0 has non-positive coordinates (0,2); values must be >= 1",
                "Arrow[0] pair#2 out of bounds (4,6); expected within [1..4]x[1..5]",
                "Arrow[0] has less than two valid points (valid pairs: 1); cannot form a path"}},
        {"segments that aren't any",
            MakeLevel(4, 4, {{1, 1, 1, 1}, {1, 2, 2, 4}}),
            {"Arrow[0] segment#0->1 has zero length at (1,1)",
                "Arrow[1] segment#0->1 is not axis-aligned: (1,2)->(2,4)"}},
        {"crossing arrows",
            MakeLevel(5, 5, {{1, 4, 5, 4}, {3, 1, 3, 5}}),
            {"Arrows [0,1] intersect at 1 cell(s): (3,4)"}},
        {"one over the other",
            MakeLevel(12, 2, {{1, 1, 12, 1}, {12, 1, 1, 1}}),
            {"Arrows [0,1] intersect at 12 cell(s): (1,1), (2,1), (3,1), (4,1), (5,1), (6,1), (7,1), (8,1), "
             "(9,1), (10,1), and 2 more"}},
        {"back over its own line",
            MakeLevel(9, 2, {{1, 1, 7, 1, 1, 1}}),
            {"Arrow[0] self-intersects at 6 cell(s): (1,1), (2,1), (3,1), (4,1), (5,1), and 1 more"}},
        {"a head before its own body",
            MakeLevel(4, 4, {{3, 1, 3, 3, 1, 3, 1, 2, 2, 2}}),
            {"Arrow[0] forms a self-loop: head looks at its own body at (3,2)"}},
        {"two that face each other",
            MakeLevel(5, 2, {{1, 1, 2, 1}, {1, 2, 5, 2}, {5, 1, 4, 1}}),
            {"Level is not passable: no sequence to release all arrows. Remaining arrows: [0,2]. Reasons:\n"
             " - Arrow[0] blocked at (4,1) by Arrow[2]\n"
             " - Arrow[2] blocked at (2,1) by Arrow[0]"}},
    };
    for (const auto& [name, level, expected] : cases) {
        SCOPED_TRACE(name);
        EXPECT_EQ(LevelDataValidator::Validate(&level), expected);
    }
    EXPECT_EQ(LevelDataValidator::Validate(nullptr), Faults{"LevelData is null"});

    const LevelData many = MakeLevel(4, 12, pairs);
    const Faults faults = LevelDataValidator::Validate(&many);
    ASSERT_EQ(faults.size(), 1u);
    EXPECT_NE(faults[0].find("[0,1,2,3,4,5,6,7,8,9,10,11] (showing 10 of 12). Reasons:"), std::string::npos);
}

TEST(LevelDataValidator, SolvedArrowsAreOutOfPlay) {
    LevelData level = MakeLevel(4, 1, {{1, 1, 2, 1}, {4, 1, 3, 1}});
    level.Arrows[0].State = ArrowState::Solved;
    EXPECT_EQ(LevelDataValidator::Validate(&level), Faults{});
}

}  // namespace
}  // namespace gameplay
