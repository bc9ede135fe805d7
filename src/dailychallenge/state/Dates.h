#pragma once

#include "core/runtime/DateNumbers.h"
#include "dailychallenge/state/DailyRecords.h"
#include "engine/base/Clock.h"

namespace dailychallenge {

/// The first day of the month, at midnight.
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
/// The number of months from one date to the other: 1 if `to` is in the next month.
inline int MonthsBetween(engine::Date from, engine::Date to) {
    return 12 * (to.Year() - from.Year()) + to.Month() - from.Month();
}
/// The present day on the player's clock, at midnight.
inline engine::Date Today() {
    return engine::Clock().Now().Midnight();
}
/// The time until the next day begins. Never zero, so that a new day has begun after this time.
inline engine::Duration UntilTomorrow() {
    return Today().AddDays(1) - engine::Clock().Now();
}

/// The numbers of a day's two possible levels, which are the same each year. A special date has its own
/// level, such as 25. All other days have the level of their weekday: 307 is for the third Sunday of a month,
/// 101 for its first Monday.
struct DayLevels {
    int OfDate, OfWeekday;
};
inline DayLevels LevelsFor(engine::Date day) {
    constexpr int week = 7;
    const int weekday = (day.WeekDay() + week - 1) % week + 1;  // 1 is Monday
    return {day.Day(), 100 * ((day.Day() - 1) / week + 1) + weekday};
}

}  // namespace dailychallenge
