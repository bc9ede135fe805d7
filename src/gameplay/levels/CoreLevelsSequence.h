#pragma once

#include "engine/data/Files.h"

#include <cstdint>
#include <span>
#include <vector>

namespace gameplay {

/// The order in which the main levels are played.
class CoreLevelsSequence {
public:
    /// Reads a level-order file. If it is missing or damaged, the order is 1, 2, 3 … 98.
    void LoadData(const engine::Path& file);
    int Length() const { return static_cast<int>(_sequence.size()); }
    std::span<const std::int32_t> Ids() const { return _sequence; }

    /// The levels that may come next, the best choice first: those that aren't completed yet, and then all
    /// levels from the 50th on, again and again. `total`, the number of completed levels, says how far the
    /// player is in this repetition. `later`: after so many more levels.
    std::vector<std::int32_t> Upcoming(
        std::span<const std::int32_t> completed, std::uint32_t total, std::uint32_t later = 0) const;

private:
    std::vector<std::int32_t> _sequence;
};

}  // namespace gameplay
