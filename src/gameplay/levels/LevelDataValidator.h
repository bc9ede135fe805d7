#pragma once

#include "gameplay/board/ReleaseRules.h"

#include <span>
#include <string>
#include <vector>

namespace gameplay {

/// Tells, for the tools that make and test levels, in which ways a level breaks the rules of a sound one.
/// Each fault is a sentence. Arrows, corners and segments are numbered from 0 in it; dots are given as the
/// level has them, column and row from 1.
class LevelDataValidator {
public:
    struct Dot {
        std::int32_t X = 0, Y = 0;
        auto operator<=>(const Dot&) const = default;
    };

    /// All faults; none when the level is sound. A level that can't be read at all is a null one.
    /// Records that are faulty in themselves aren't checked for overlaps, and overlapping arrows aren't
    /// played.
    static std::vector<std::string> Validate(const LevelData* data);

    static void ValidateNoIntersections(const LevelData& data, std::vector<std::string>& errors);
    static void ValidateNoSelfBlockingHeads(const ReleaseRules& rules, std::vector<std::string>& errors);
    /// Plays the level. Letting an arrow go only ever frees others, so any order will do.
    static bool IsLevelPassable(ReleaseRules rules, std::string& error);

    /// The dots on the segments between the joints, those of each segment in rising order. Slanted ones have
    /// none. `skipSegmentStartsAfterFirst` lists each inner joint once.
    static std::vector<Dot> ExpandAxisAlignedPath(
        std::span<const Dot> joints, bool skipSegmentStartsAfterFirst);
};

}  // namespace gameplay
