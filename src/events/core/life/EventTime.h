#pragma once

#include "core/runtime/DateNumbers.h"
#include "engine/base/Clock.h"

#include <algorithm>
#include <cstdint>

namespace events {

// Times of events are seconds on the player's own clock.

/// The time now, or 0 before 1970: some devices begin in 1970 by UTC until they have a network.
inline std::uint32_t Now() {
    const std::int64_t now = core::ToLocalSeconds(engine::Clock().Now());
    return static_cast<std::uint32_t>(std::max(now, std::int64_t{0}));
}
/// The seconds since this time, for analytics. Never negative, even if the device's clock was set back since.
inline std::uint32_t SecondsSince(std::uint32_t time) {
    return Now() > time ? Now() - time : 0;
}

}  // namespace events
