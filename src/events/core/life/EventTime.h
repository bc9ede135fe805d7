#pragma once

#include "core/runtime/DateNumbers.h"
#include "engine/base/Clock.h"

#include <cstdint>

namespace events {

// Times of events are seconds on the player's own clock.

inline std::uint32_t Now() {
    return static_cast<std::uint32_t>(core::ToLocalSeconds(engine::Clock().Now()));
}
/// The seconds since this time, for analytics. Never negative, even if the device's clock was set back since.
inline std::uint32_t SecondsSince(std::uint32_t time) {
    return Now() > time ? Now() - time : 0;
}

}  // namespace events
