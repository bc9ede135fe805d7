#pragma once

#include "events/core/life/EventProgress.h"
#include "events/core/reports/EventsCoreAnalytics.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace events {

/// `lo_level_start`, `…_finish`, `…_lose`: how it goes with a level that counts for the event.
void ReportLevel(const AnalyticsEventMeta& event,
    LevelMoment moment,
    const EventPlayRequest& level,
    std::uint32_t stage,
    std::uint32_t seconds,
    const platform::EventParams& more = {});
/// `lo_reward_claim`, unless there is nothing to claim.
void ReportClaim(const AnalyticsEventMeta& event,
    std::uint32_t secondsSinceStart,
    std::optional<std::uint32_t> award,
    const std::vector<EventsReward>& rewards,
    std::optional<std::uint32_t> avatar);

}  // namespace events
