#pragma once

#include "core/runtime/DateNumbers.h"
#include "engine/base/Clock.h"

#include <cstdint>

namespace events {

// Times of events are seconds on the player's own clock.

inline std::uint32_t Now() {
    return static_cast<std::uint32_t>(core::ToLocalSeconds(engine::Clock().Now()));
}
/// For the log. Somebody may have turned the clock back since.
inline std::uint32_t SecondsSince(std::uint32_t time) {
    return Now() > time ? Now() - time : 0;
}

}  // namespace events
