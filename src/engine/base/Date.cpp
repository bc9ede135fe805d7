#include "engine/base/Date.h"

#include <array>
#include <charconv>
#include <chrono>
#include <cstdio>
#include <stdexcept>

namespace engine {

namespace {

constexpr std::int64_t TicksPerDay = 86400 * Duration::PerSecond;
constexpr std::int64_t UnixDay = Date::UnixTicks / TicksPerDay;

std::chrono::year_month_day Calendar(std::int64_t ticks) {
    return std::chrono::sys_days(std::chrono::days(ticks / TicksPerDay - UnixDay));
}

// Reads `count` digits and removes them from the text.
bool TakeNumber(std::string_view& text, std::size_t count, int& number) {
    if (text.size() < count) return false;
    const auto [end, error] = std::from_chars(text.data(), text.data() + count, number);
    if (error != std::errc() || end != text.data() + count || number < 0) return false;
    text.remove_prefix(count);
    return true;
}
bool Take(std::string_view& text, char c) {
    if (!text.starts_with(c)) return false;
    text.remove_prefix(1);
    return true;
}

}  // namespace

Date Date::Of(int year, int month, int day, int hour, int minute, int second, DateKind kind) {
    const std::chrono::year_month_day date(std::chrono::year(year),
        std::chrono::month(static_cast<unsigned>(month)),
        std::chrono::day(static_cast<unsigned>(day)));
    if (!date.ok() || year < 1 || year > 9999 || hour < 0 || hour > 23 || minute < 0 || minute > 59 ||
        second < 0 || second > 59) {
        throw std::out_of_range("no such day or time");
    }
    const std::int64_t days = std::chrono::sys_days(date).time_since_epoch().count() + UnixDay;
    return Date(days * TicksPerDay + (hour * 3600 + minute * 60 + second) * Duration::PerSecond, kind);
}

std::optional<Date> Date::Parse(std::string_view text) {
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
    if (!TakeNumber(text, 4, year) || !Take(text, '-') || !TakeNumber(text, 2, month) || !Take(text, '-') ||
        !TakeNumber(text, 2, day)) {
        return std::nullopt;
    }
    Duration rest;
    DateKind kind = DateKind::None;
    if (Take(text, 'T') || Take(text, ' ')) {
        if (!TakeNumber(text, 2, hour) || !Take(text, ':') || !TakeNumber(text, 2, minute))
            return std::nullopt;
        if (Take(text, ':') && !TakeNumber(text, 2, second)) return std::nullopt;
        if (Take(text, '.')) {
            std::int64_t unit = Duration::PerSecond;
            while (!text.empty() && text[0] >= '0' && text[0] <= '9') {
                unit /= 10;
                rest.Ticks += (text[0] - '0') * unit;
                text.remove_prefix(1);
            }
        }
        if (Take(text, 'Z')) {
            kind = DateKind::Utc;
        } else if (!text.empty() && (text[0] == '+' || text[0] == '-')) {
            const int sign = text[0] == '+' ? -1 : 1;
            text.remove_prefix(1);
            int hours = 0, minutes = 0;
            if (!TakeNumber(text, 2, hours)) return std::nullopt;
            Take(text, ':');
            if (!TakeNumber(text, 2, minutes)) return std::nullopt;
            rest.Ticks += sign * (hours * 60 + minutes) * 60 * Duration::PerSecond;
            kind = DateKind::Utc;
        }
    }
    if (!text.empty()) return std::nullopt;
    try {
        return Of(year, month, day, hour, minute, second, kind) + rest;
    } catch (const std::out_of_range&) {
        return std::nullopt;
    }
}

int Date::Year() const {
    return static_cast<int>(Calendar(_ticks).year());
}
int Date::Month() const {
    return static_cast<int>(static_cast<unsigned>(Calendar(_ticks).month()));
}
int Date::Day() const {
    return static_cast<int>(static_cast<unsigned>(Calendar(_ticks).day()));
}
int Date::WeekDay() const {
    return static_cast<int>((_ticks / TicksPerDay + 1) % 7);
}

int Date::DaysInMonth(int year, int month) {
    const auto last = std::chrono::year(year) / static_cast<int>(month) / std::chrono::last;
    return static_cast<int>(static_cast<unsigned>(last.day()));
}

Date Date::AddMonths(int months) const {
    const int count = Year() * 12 + Month() - 1 + months;
    if (count < 12) return Date(0, _kind);
    if (count >= 10000 * 12) return Date(MaxTicks, _kind);
    const int year = count / 12, month = count % 12 + 1;
    return Of(year, month, std::min(Day(), DaysInMonth(year, month)), 0, 0, 0, _kind) + TimeOfDay();
}

std::string Date::Format(std::string_view pattern) const {
    std::string text;
    for (std::size_t i = 0; i < pattern.size();) {
        std::size_t end = i;
        while (end < pattern.size() && pattern[end] == pattern[i]) ++end;
        const int count = static_cast<int>(end - i);
        std::array<char, 24> number;
        int value = -1;
        switch (pattern[i]) {
        case 'y':
            value = count == 2 ? Year() % 100 : Year();
            break;
        case 'M':
            value = Month();
            break;
        case 'd':
            value = Day();
            break;
        case 'H':
            value = Hour();
            break;
        case 'm':
            value = Minute();
            break;
        case 's':
            value = Second();
            break;
        case 'f':
            value = static_cast<int>(_ticks / 10'000 % 1000);
            break;
        default:
            break;
        }
        if (value < 0) {
            text.append(pattern.substr(i, end - i));
        } else {
            std::snprintf(number.data(), number.size(), "%0*d", std::min(count, 4), value);
            text += number.data();
        }
        i = end;
    }
    return text;
}

}  // namespace engine
