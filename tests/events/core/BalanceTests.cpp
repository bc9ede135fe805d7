#include "events/core/life/StagesBalance.h"

#include <gtest/gtest.h>

namespace events {

TEST(StagesBalance, SaysWhyItCantBeUsed) {
    const auto stage = [](std::size_t levels) {
        return StagesBalance::Stage{std::vector<StagesBalance::Level>(levels)};
    };
    using Awards = std::vector<std::uint32_t>;  // the levels that give one
    const struct {
        std::vector<std::size_t> Stages;
        Awards AwardLevels;
        std::vector<std::uint32_t> RewardAmounts;
        const char* Faults;
    } cases[] = {
        {{5, 7}, {5, 12}, {}, ""},
        {{5, 7}, {5, 11}, {}, "award[1]-wrong-position"},
        {{5, 7}, {5, 7, 12}, {}, "wrong-awards-count"},
        {{5, 0}, {5, 5}, {}, "stage[1]-list-is-null"},
        {{10}, {3, 10}, {}, ""},  // a single stage may give some on its way
        {{10}, {10, 3}, {}, "last-level-not-have-award"},
        {{10}, {}, {}, "awards-list-is-null-or-empty"},
        {{}, {10}, {}, "stages-list-is-null-or-empty"},
        {{4}, {4}, {5, 0, 2, 0}, "reward-1-amount-is-zero,reward-3-amount-is-zero"},
        {{4}, {3}, {0}, "reward-0-amount-is-zero,last-level-not-have-award"},
        {{4},
            {4},
            {9'999, 10'000, 4'294'967'294},
            "reward-1-amount-is-too-large,reward-2-amount-is-too-large"},
    };
    for (const auto& [stages, awards, rewards, faults] : cases) {
        StagesBalance balance;
        for (const std::size_t levels : stages) balance.Stages.push_back(stage(levels));
        for (const std::uint32_t level : awards) balance.Awards.push_back({0, level});
        for (const std::uint32_t amount : rewards) {
            balance.Rewards.push_back({EventsRewardType::Hints, 1, amount});
        }
        EXPECT_EQ(balance.Faults(true), faults);
    }
}

}  // namespace events
