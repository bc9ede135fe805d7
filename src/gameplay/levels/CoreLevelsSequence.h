#pragma once

#include "engine/data/Files.h"

#include <cstdint>
#include <set>
#include <vector>

namespace gameplay {

/// The order in which the main levels are played.
class CoreLevelsSequence {
public:
    /// From a level-order file. Without a sound one the order is 1, 2, 3 … 98.
    void LoadData(const engine::Path& file);
    int Length() const { return static_cast<int>(_sequence.size()); }

    /// The first level that is neither completed nor to be ignored. Who has completed all plays on in a
    /// circle from the 50th level, one further with each of the `total` levels completed.
    std::int32_t GetNextLevelId(const std::vector<std::int32_t>& completed,
        std::uint32_t total,
        const std::set<std::int32_t>& ignored = {});

private:
    std::vector<std::int32_t> _sequence;
};

}  // namespace gameplay
