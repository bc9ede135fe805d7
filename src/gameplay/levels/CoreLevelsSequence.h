#pragma once

#include "engine/data/Files.h"

#include <cstdint>
#include <span>
#include <vector>

namespace gameplay {

/// The order in which the main levels are played.
class CoreLevelsSequence {
public:
    /// From a level-order file. Without a sound one the order is 1, 2, 3 … 98.
    void LoadData(const engine::Path& file);
    int Length() const { return static_cast<int>(_sequence.size()); }
    std::span<const std::int32_t> Ids() const { return _sequence; }

    /// The levels from which the player's next one is taken, the best choice first: those not yet completed;
    /// after them a circle from the 50th level on, which begins one further with each of the `total` levels
    /// completed.
    std::vector<std::int32_t> Upcoming(std::span<const std::int32_t> completed, std::uint32_t total) const;

private:
    std::vector<std::int32_t> _sequence;
};

}  // namespace gameplay
