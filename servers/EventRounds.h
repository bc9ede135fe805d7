#pragma once

#include <cstdint>

namespace servers {

/// Live events come again and again, with new numbers in each round of three weeks. The numbers of their
/// awards grow, too: by a thousand in each round. If an event's turn comes twice in a round, it has the same
/// number, and a game that has finished it doesn't get it again.
struct EventRounds {
    static constexpr std::uint32_t At(std::int64_t unixTime) {
        constexpr std::int64_t threeWeeks = 21 * 24 * 3600;
        return static_cast<std::uint32_t>(unixTime > 0 ? unixTime / threeWeeks : 0);
    }
    static constexpr std::uint32_t First() {
        constexpr std::int64_t year2026 = 1'767'225'600;
        return At(year2026);
    }
    static constexpr std::uint32_t AwardIn(std::uint32_t round, std::uint32_t award) {
        constexpr std::uint32_t between = 1000;
        return award + (round > First() ? round - First() : 0) * between;
    }
};

}  // namespace servers
