#pragma once

#include <cassert>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// A span of time in steps of 100 ns.
struct Duration {
    std::int64_t Ticks = 0;

    static constexpr std::int64_t PerSecond = 10'000'000;
    /// A span can't be longer than 10,000 years, forwards or backwards. Longer ones are cut to that.
    static constexpr Duration Seconds(double s) {
        constexpr double longest = 1e4 * 366 * 86400;
        return {static_cast<std::int64_t>((s > longest ? longest : s < -longest ? -longest : s) * PerSecond)};
    }
    static constexpr Duration Minutes(double m) { return Seconds(m * 60); }
    static constexpr Duration Hours(double h) { return Seconds(h * 3600); }
    static constexpr Duration Days(double d) { return Seconds(d * 86400); }

    constexpr double TotalSeconds() const { return static_cast<double>(Ticks) / PerSecond; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    constexpr double TotalDays() const { return TotalSeconds() / 86400; }
    /// Days, hours and so on, as a clock shows them: 90 minutes are 1 hour and 30 minutes. In a negative
    /// span, all are negative.
    constexpr int Days() const { return static_cast<int>(Ticks / (86400 * PerSecond)); }
    constexpr int Hours() const { return static_cast<int>(Ticks / (3600 * PerSecond) % 24); }
    constexpr int Minutes() const { return static_cast<int>(Ticks / (60 * PerSecond) % 60); }
    constexpr int Seconds() const { return static_cast<int>(Ticks / PerSecond % 60); }

    constexpr Duration operator+(Duration o) const { return {Ticks + o.Ticks}; }
    constexpr Duration operator-(Duration o) const { return {Ticks - o.Ticks}; }
    constexpr Duration operator-() const { return {-Ticks}; }
    constexpr auto operator<=>(const Duration&) const = default;
};

enum class DateKind : std::uint8_t { None, Utc, Local };

/// A point in time: steps of 100 ns since the start of the year 1, and the kind of clock that it was read
/// from. Comparisons and differences use only the steps, so both dates must be in UTC, or both local.
class Date {
public:
    static constexpr std::int64_t MaxTicks = 3'155'378'975'999'999'999;
    static constexpr std::int64_t UnixTicks = 621'355'968'000'000'000;  // the steps until 1 January 1970

    constexpr Date() = default;
    /// Steps outside the years 1 to 9999 are clamped.
    constexpr explicit Date(std::int64_t ticks, DateKind kind = DateKind::None)
        : _ticks(ticks < 0          ? 0
                 : ticks > MaxTicks ? MaxTicks
                                    : ticks),
          _kind(kind) {}
    /// Makes a date from its parts. Throws if the calendar has no such day.
    static Date Of(int year,
        int month,
        int day,
        int hour = 0,
        int minute = 0,
        int second = 0,
        DateKind kind = DateKind::None);
    static constexpr Date FromUnix(std::int64_t seconds) {
        const std::int64_t limit = MaxTicks / Duration::PerSecond;
        const std::int64_t safe = seconds < -limit ? -limit : seconds > limit ? limit : seconds;
        return Date(UnixTicks + safe * Duration::PerSecond, DateKind::Utc);
    }
    /// Reads `2026-12-22`, then perhaps a time such as `T10:24:05.5` (a space can replace the T), then
    /// perhaps `Z` or an offset such as `+01:00`. With one of these, the result is in UTC.
    static std::optional<Date> Parse(std::string_view text);

    constexpr std::int64_t Ticks() const { return _ticks; }
    constexpr DateKind Kind() const { return _kind; }
    constexpr Date As(DateKind kind) const { return Date(_ticks, kind); }
    constexpr std::int64_t ToUnix() const {
        const std::int64_t t = _ticks - UnixTicks;
        return t >= 0 ? t / Duration::PerSecond : -((-t + Duration::PerSecond - 1) / Duration::PerSecond);
    }

    int Year() const;
    int Month() const;
    int Day() const;
    int WeekDay() const;  // 0 is Sunday
    int Hour() const { return static_cast<int>(_ticks / (3600 * Duration::PerSecond) % 24); }
    int Minute() const { return static_cast<int>(_ticks / (60 * Duration::PerSecond) % 60); }
    int Second() const { return static_cast<int>(_ticks / Duration::PerSecond % 60); }
    Duration TimeOfDay() const { return {_ticks % (86400 * Duration::PerSecond)}; }
    Date Midnight() const { return Date(_ticks - TimeOfDay().Ticks, _kind); }

    Date AddDays(int days) const { return *this + Duration::Days(days); }
    /// Moves a date by months. It keeps the day, or takes the last one of a month that is too short for it.
    Date AddMonths(int months) const;
    static int DaysInMonth(int year, int month);

    /// Writes a date by a pattern. Its letters are yyyy MM dd HH mm ss fff, and M d H for numbers without a
    /// leading zero. All other characters are copied.
    std::string Format(std::string_view pattern) const;

    constexpr Date operator+(Duration d) const { return Date(_ticks + d.Ticks, _kind); }
    constexpr Date operator-(Duration d) const { return Date(_ticks - d.Ticks, _kind); }
    constexpr Duration operator-(Date o) const { return {_ticks - Comparable(o)._ticks}; }
    constexpr bool operator==(const Date& o) const { return _ticks == Comparable(o)._ticks; }
    constexpr auto operator<=>(const Date& o) const { return _ticks <=> Comparable(o)._ticks; }

private:
    /// UTC and local time can't be compared. A debug build stops there; a player's build is some hours off.
    constexpr const Date& Comparable(const Date& o) const {
        assert(_kind == o._kind || _kind == DateKind::None || o._kind == DateKind::None);
        return o;
    }

    std::int64_t _ticks = 0;
    DateKind _kind = DateKind::None;
};

}  // namespace engine
