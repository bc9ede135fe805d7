#pragma once

#include "gameplay/board/ReleaseRules.h"

#include <span>
#include <string>
#include <vector>

namespace gameplay {

/// Finds the faults of a level, for the tools that make and test levels. Each fault is a sentence. It counts
/// arrows, corners and segments from 0; dots are given as in the level, with column and row from 1.
class LevelDataValidator {
public:
    struct Dot {
        std::int32_t X = 0, Y = 0;
        auto operator<=>(const Dot&) const = default;
    };

    /// All faults of a level; empty if it has none. Null stands for a level that couldn't be read. Faulty
    /// records aren't checked for overlaps, and levels with overlaps aren't played.
    static std::vector<std::string> Validate(const LevelData* data);

    static void ValidateNoIntersections(const LevelData& data, std::vector<std::string>& errors);
    static void ValidateNoSelfBlockingHeads(const ReleaseRules& rules, std::vector<std::string>& errors);
    /// Plays the level to its end. A released arrow can only free others, so the order doesn't matter.
    static bool IsLevelPassable(ReleaseRules rules, std::string& error);

    /// The dots on the segments between the corners, for each segment from left to right or from top to
    /// bottom. Slanted segments have none. With `skipSegmentStartsAfterFirst` each inner corner is listed
    /// once.
    static std::vector<Dot> ExpandAxisAlignedPath(
        std::span<const Dot> joints, bool skipSegmentStartsAfterFirst);
};

}  // namespace gameplay
