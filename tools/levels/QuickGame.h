#pragma once

#include "tools/levels/PlaceGrid.h"

#include <bitset>
#include <vector>

namespace tools {

/// Plays a level that is still in the making, some hundred thousand times a second: the arrow that got free
/// first leaves first. Measures tells more about finished levels, but takes longer.
class QuickGame {
public:
    static constexpr int Edge = -2, Empty = -1;  // owners of places without an arrow
    static constexpr int LongWay = 3;            // with so many clear dots ahead an arrow looks free

    struct Outcome {
        int FreeAtStart = 0;
        int Locked = 0;     // arrows that never got free
        int Narrow = 0;     // of each run of releases with a single free arrow: 1 + 2 + 3 ...
        double Search = 0;  // as Measures::Search
        int Lures = 0;      // arrows that looked free at some time, and weren't
        int Burst = 0;      // most arrows that one release set free
        int Inside = 0;     // arrows free at the start with a way before them inside the field
    };

    /// Lines of fewer than two places are no arrows. `owners` tells by place which line lies there.
    Outcome Play(const std::vector<Line>& lines, const std::vector<int>& owners);

    /// How well the core hid in the game just played.
    struct CoreOutcome {
        /// How much of the rest may still be there when an arrow of the core leaves, in whatever order a
        /// player goes on: the mean of all of them and the first one. At 0 the core stays whole to the end.
        double Early = 0;
        int Barred = 0;  // others that leave only after an arrow of the core: it is never seen alone
    };
    CoreOutcome WatchCore(
        const std::vector<Line>& lines, const std::vector<int>& owners, const std::vector<bool>& isCore);

private:
    static constexpr std::size_t MostLines = 256;
    using Numbers = std::bitset<MostLines>;  // of lines

    void Advance(int arrow, const Line& line, const std::vector<int>& owners);
    double Log2(int value);

    // An arrow waits in the list of the one that blocks it.
    std::vector<int> _cursor, _firstWaiting, _nextWaiting, _free;
    std::vector<bool> _gone, _lured;
    int _lures = 0, _inside = 0;
    std::vector<double> _log2;
    std::vector<Numbers> _needed;  // by arrow: those that must leave before it
};

}  // namespace tools
