#pragma once

#include "engine/base/Date.h"

#include <cstdint>

namespace core {

/// A date as its digits yyyyMMddHHmmss, read as one number: how servers and saves know when an award came.
std::int64_t ToSecondsPrecision(engine::Date date);
/// The other date when the digits name no day and time.
engine::Date FromSecondsPrecision(std::int64_t digits, engine::Date otherwise);

/// A day and time on the player's clock as seconds since the start of 1970 on that same clock, and back: a
/// day stays the same day wherever the player travels.
constexpr std::int64_t ToLocalSeconds(engine::Date local) {
    return local.ToUnix();
}
constexpr engine::Date FromLocalSeconds(std::int64_t seconds) {
    return engine::Date::FromUnix(seconds).As(engine::DateKind::Local);
}

}  // namespace core
