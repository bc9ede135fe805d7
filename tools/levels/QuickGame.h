#pragma once

#include "tools/levels/PlaceGrid.h"

#include <vector>

namespace tools {

/// Plays a level that is still in the making, some hundred thousand times a second: the arrow that got free
/// first leaves first. Measures tells more about finished levels, but takes longer.
class QuickGame {
public:
    static constexpr int Edge = -2, Empty = -1;  // owners of places without an arrow

    struct Outcome {
        int FreeAtStart = 0;
        int Locked = 0;     // arrows that never got free
        int Narrow = 0;     // of each run of releases with a single free arrow: 1 + 2 + 3 ...
        double Search = 0;  // as Measures::Search
    };

    /// Lines of fewer than two places are no arrows. `owners` tells by place which line lies there.
    Outcome Play(const std::vector<Line>& lines, const std::vector<int>& owners);

private:
    void Advance(int arrow, const Line& line, const std::vector<int>& owners);
    double Log2(int value);

    // An arrow waits in the list of the one that blocks it.
    std::vector<int> _cursor, _firstWaiting, _nextWaiting, _free;
    std::vector<bool> _gone;
    std::vector<double> _log2;
};

}  // namespace tools
