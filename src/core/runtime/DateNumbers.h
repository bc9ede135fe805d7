#pragma once

#include "engine/base/Date.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace core {

/// A date as its digits yyyyMMddHHmmss, read as one number: how servers and saves know when an award came.
std::int64_t ToSecondsPrecision(engine::Date date);
/// The other date when the digits name no day and time.
engine::Date FromSecondsPrecision(std::int64_t digits, engine::Date otherwise);

/// Texts with the steps of 100 ns since the start of 1601 in UTC. A date before that throws. The second form
/// takes a date without a kind as local.
std::string ToFileTimeUtcString(engine::Date date);
std::string ToFileTimeString(engine::Date date);
/// The other date for no text and for one that names no date; what is no number counts as 0.
engine::Date GetDateTimeFromFileUtc(std::string_view text, engine::Date otherwise);
engine::Date FromFileTimeString(std::string_view text, engine::Date otherwise);  // local

/// A day and time on the player's clock as seconds since the start of 1970 on that same clock, and back: a
/// day stays the same day wherever the player travels.
constexpr std::int64_t ToLocalSeconds(engine::Date local) {
    return local.ToUnix();
}
constexpr engine::Date FromLocalSeconds(std::int64_t seconds) {
    return engine::Date::FromUnix(seconds).As(engine::DateKind::Local);
}

}  // namespace core
