#pragma once

#include "core/runtime/DateNumbers.h"
#include "engine/base/Clock.h"

#include <cstdint>

namespace events {

// Times of events are seconds on the player's own clock.

inline std::uint32_t Now() {
    return static_cast<std::uint32_t>(core::ToLocalSeconds(engine::Clock().Now()));
}
/// For countdowns.
inline engine::Date ToUtc(std::int64_t time) {
    return engine::Clock().ToUtc(core::FromLocalSeconds(time));
}

}  // namespace events
