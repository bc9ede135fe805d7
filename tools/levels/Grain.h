#pragma once

#include "tools/levels/PlaceGrid.h"
#include "tools/levels/Recipe.h"

#include <vector>

namespace tools {

/// Which way the lines of a level run at each place. Lines that run anyhow make one grey pattern like the
/// next; a grain gives the whole field a figure, seen before any single arrow.
///
/// The places fall into strands, one dot wide. Lines that keep to them lie side by side. Which way round the
/// figure lies, the seed decides: 1 as it is, 2 mirrored, 3 upside down, 4 both, 5 again as it is.
class Grain {
public:
    /// Styles without a grain leave all places alike.
    explicit Grain(const Recipe& recipe);

    /// For a step between neighbours.
    bool IsAcross(int from, int to) const { return _strands[from] != _strands[to]; }

private:
    std::vector<int> _strands;  // by place
};

}  // namespace tools
