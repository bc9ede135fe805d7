#pragma once

#include "core/runtime/DateNumbers.h"
#include "dailychallenge/state/DailyRecords.h"
#include "engine/base/Clock.h"

namespace dailychallenge {

/// Its first day, at midnight.
inline engine::Date MonthOf(engine::Date day) {
    return engine::Date::Of(day.Year(), day.Month(), 1, 0, 0, 0, engine::DateKind::Local);
}
inline MonthKey KeyOf(engine::Date day) {
    return static_cast<MonthKey>(core::ToLocalSeconds(MonthOf(day)));
}
inline engine::Date MonthOfKey(MonthKey key) {
    return core::FromLocalSeconds(key);
}
inline int DaysIn(engine::Date month) {
    return engine::Date::DaysInMonth(month.Year(), month.Month());
}
/// 1 for the month after.
inline int MonthsBetween(engine::Date from, engine::Date to) {
    return 12 * (to.Year() - from.Year()) + to.Month() - from.Month();
}
/// The day that it is on the player's clock, at midnight.
inline engine::Date Today() {
    return engine::Clock().Now().Midnight();
}

}  // namespace dailychallenge
