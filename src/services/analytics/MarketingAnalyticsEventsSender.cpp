#include "services/analytics/MarketingAnalyticsEventsSender.h"

#include "gameplay/records/GameProfileManager.h"
#include "platform/analytics/QuellMoorAnalytics.h"

#include <algorithm>
#include <cstdint>
#include <string>

namespace services {

namespace {

bool IsSolvedThreshold(std::uint32_t levels) {
    constexpr std::uint32_t first[] = {1, 2, 3, 5, 10, 20, 30, 50, 75, 100};
    return std::ranges::find(first, levels) != std::end(first) ||
           (levels > 100 && levels <= 1000 && levels % 50 == 0);
}

}  // namespace

MarketingAnalyticsEventsSender::MarketingAnalyticsEventsSender(gameplay::GameProfileManager& profile) {
    profile.LevelsCompletedCountChanged.Add(*this, [](std::uint32_t levels) {
        if (levels == 0) return;
        const std::string count = std::to_string(levels);
        if (IsSolvedThreshold(levels)) platform::QuellMoorAnalytics::Create("solved" + count).Send();
        for (const std::uint32_t every : {5u, 10u, 30u, 50u, 75u, 100u}) {
            if (levels % every == 0) {
                platform::QuellMoorAnalytics::Create("every" + std::to_string(every) + "game").Send();
            }
        }
    });
}

}  // namespace services
