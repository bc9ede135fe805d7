#include "gameplay/board/GuideLines.h"

#include "tests/gameplay/MakeLevel.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

TEST(GuideLines, MistakesLieAboveAndHideTheHeadsOnTheirWay) {
    // Three heads in a row that look to the right, and one above them.
    const ReleaseRules rules(MakeLevel(9, 5, {{1, 3, 2, 3}, {4, 3, 5, 3}, {7, 3, 8, 3}, {1, 1, 2, 1}}));
    const struct {
        const char* Name;
        int Mistake;
        std::vector<int> Arrows;  // from the lowest line to the uppermost
    } cases[] = {
        {"none", -1, {3, 0, 1, 2}},
        {"the first hides two", 0, {3, 0}},
        {"the second hides one", 1, {3, 0, 1}},
        {"one whose way is free", 3, {0, 1, 2, 3}},
    };
    for (const auto& [name, mistake, arrows] : cases) {
        SCOPED_TRACE(name);
        std::vector<int> drawn;
        for (const GuideLine& line :
            GuideLines(rules, [&mistake = mistake](int arrow) { return arrow == mistake; })) {
            drawn.push_back(line.Arrow);
            EXPECT_EQ(line.IsMistake, line.Arrow == mistake);
        }
        EXPECT_EQ(drawn, arrows);
    }
}

}  // namespace
}  // namespace gameplay
