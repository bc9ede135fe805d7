#include "gameplay/board/Aim.h"

#include "tests/gameplay/MakeLevel.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

TEST(Aim, AFingerIsForgivenMoreWhereLinesAreCloser) {
    // The upper arrow is barred by the upright one, the lower one is free.
    const ReleaseRules rules(MakeLevel(9, 3, {{1, 1, 4, 1}, {6, 2, 6, 1}, {4, 2, 1, 2}}));
    constexpr int barred = 0, free = 2, none = -1;
    constexpr float close = 17, wide = 40;  // units between dots
    const struct {
        const char* Name;
        float Distance, Y;
        int Meant;
    } cases[] = {
        {"straight on a barred one", close, 0.1f, barred},
        {"a slip on a large field", close, 0.2f, free},
        {"the same on a small one", wide, 0.2f, barred},
        {"nearer to the free one", wide, 0.4f, free},
        {"beside the field", close, -0.9f, barred},
        {"a whole dot beside it", close, -1, none},
    };
    for (const auto& [name, distance, y, meant] : cases) {
        SCOPED_TRACE(name);
        EXPECT_EQ(FindMeantArrow(rules, {{1, y}, distance}), meant);
    }
}

}  // namespace
}  // namespace gameplay
