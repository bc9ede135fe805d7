#pragma once

#include "engine/base/Date.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace core {

/// A date as one number with the digits yyyyMMddHHmmss. Older games saved the times of awards in this form.
std::int64_t ToSecondsPrecision(engine::Date date);
/// Reads a date from such a number. Returns `otherwise` if the digits aren't a valid date.
engine::Date FromSecondsPrecision(std::int64_t digits, engine::Date otherwise);

/// A date as text: its steps of 100 ns since the start of 1601 in UTC. Throws for earlier dates.
/// `ToFileTimeString` treats a date without a kind as local.
std::string ToFileTimeUtcString(engine::Date date);
std::string ToFileTimeString(engine::Date date);
/// Read a date from a text with its steps since 1601. They return `otherwise` for an empty text and for
/// numbers that are no date. A text that isn't a number counts as 0.
engine::Date GetDateTimeFromFileUtc(std::string_view text, engine::Date otherwise);
engine::Date FromFileTimeString(std::string_view text, engine::Date otherwise);  // in local time

/// Convert between a date on the player's clock and the seconds since 1970 on the same clock. So a day stays
/// the same day when the player travels.
constexpr std::int64_t ToLocalSeconds(engine::Date local) {
    return local.ToUnix();
}
constexpr engine::Date FromLocalSeconds(std::int64_t seconds) {
    return engine::Date::FromUnix(seconds).As(engine::DateKind::Local);
}

}  // namespace core
