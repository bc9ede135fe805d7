#pragma once

#include <cstdint>

namespace servers {

/// Live events come anew after so many weeks, and give awards with numbers of their own each time: those that
/// their authors wrote, and a thousand more for each round since.
struct EventRounds {
    std::uint32_t Weeks = 1;  // see content/events/calendar.xml

    std::uint32_t At(std::int64_t unixTime, std::uint32_t row = 0) const {
        constexpr std::int64_t week = 7 * 24 * 3600;
        return (static_cast<std::uint32_t>(unixTime > 0 ? unixTime / week : 0) + row) / Weeks + 1;
    }
    std::uint32_t First() const {
        constexpr std::int64_t year2026 = 1'767'225'600;
        return At(year2026);
    }
    std::uint32_t AwardIn(std::uint32_t round, std::uint32_t award) const {
        constexpr std::uint32_t between = 1000;
        return award + (round > First() ? round - First() : 0) * between;
    }
};

}  // namespace servers
