#pragma once

#include "engine/base/EnumNames.h"

#include <set>

namespace services::RateUsAnalytics {

/// Which kind of level was just won.
enum class Placement { core, dc, liveops };
constexpr auto Names(Placement) {
    using enum Placement;
    return std::array{
        engine::Named{core, "core"}, engine::Named{dc, "dc"}, engine::Named{liveops, "liveops"}};
}

/// Why the game doesn't ask now. `other`: it isn't time yet, or there is nothing to ask any more.
enum class RateFailedReason {
    level_failed,
    previous_level_failed,
    days_after_rate,
    crash,
    anr,
    no_internet,
    other
};
constexpr auto Names(RateFailedReason) {
    using enum RateFailedReason;
    return std::array{engine::Named{level_failed, "level_failed"},
        engine::Named{previous_level_failed, "previous_level_failed"},
        engine::Named{days_after_rate, "days_after_rate"},
        engine::Named{crash, "crash"},
        engine::Named{anr, "anr"},
        engine::Named{no_internet, "no_internet"},
        engine::Named{other, "other"}};
}

void SendDisplayEvent(int successCounter, Placement placement);
void SendFailedEvent(int successCounter, Placement placement, const std::set<RateFailedReason>& reasons);

}  // namespace services::RateUsAnalytics
