#pragma once

#include "tools/levels/PlaceGrid.h"
#include "tools/levels/Recipe.h"

#include <vector>

namespace tools {

/// The direction in which the lines of a level run at each place. Lines in any direction look alike on every
/// board. A grain gives the whole field a pattern that players see before any single arrow.
///
/// The grain divides the field into strands, one dot wide, and lines stay within them. The seed decides how
/// the pattern is turned: 1 not at all, 2 mirrored, 3 upside down, 4 both, 5 like 1 again, and so on.
class Grain {
public:
    /// Calculates the strands for a level's plan. For a style without a grain, the whole field is one strand.
    explicit Grain(const Recipe& recipe);

    /// Whether a step between two neighbours leaves its strand.
    bool IsAcross(int from, int to) const { return _strands[from] != _strands[to]; }

private:
    std::vector<int> _strands;  // the number of the strand at each place
};

}  // namespace tools
