#pragma once

#include "tools/levels/PlaceGrid.h"

#include <bitset>
#include <vector>

namespace tools {

/// Plays a level that is still being made, some hundred thousand times a second. The arrow that got free
/// first leaves first. `Measures` is more exact, but slower, and is for finished levels.
class QuickGame {
public:
    static constexpr int Edge = -2, Empty = -1;  // values for places without an arrow
    static constexpr int LongWay = 3;  // an arrow with this many free dots before its head looks free

    struct Outcome {
        int FreeAtStart = 0;
        int Locked = 0;     // arrows that never got free
        int Narrow = 0;     // the cost of moves with a single free arrow: 1 + 2 + 3 ... for each series
        double Search = 0;  // the same as Measures::Search
        int Lures = 0;      // arrows that looked free at some time but were blocked
        int Burst = 0;      // the most arrows that got free by one move
        int Inside = 0;     // arrows that are free at the start and have a long way to the field's edge
    };

    /// Plays a level with these lines. Lines with fewer than two places aren't arrows. `owners` has the
    /// number of the line at each place.
    Outcome Play(const std::vector<Line>& lines, const std::vector<int>& owners);

    /// How well the hidden picture (the core) was hidden in the last game.
    struct CoreOutcome {
        /// How many of the other arrows can be left when an arrow of the core leaves, in any order of play:
        /// the average for all arrows of the core, and the value for the first one. 0 means that the core
        /// stays complete to the end.
        double Early = 0;
        // The number of other arrows that can only leave after one of the picture's. Because of them the
        // picture is never seen alone.
        int Barred = 0;
    };
    CoreOutcome WatchCore(
        const std::vector<Line>& lines, const std::vector<int>& owners, const std::vector<bool>& isCore);

private:
    static constexpr std::size_t MostLines = 256;
    using Numbers = std::bitset<MostLines>;  // a set of lines, by their numbers

    void Advance(int arrow, const Line& line, const std::vector<int>& owners);
    double Log2(int value);

    // Each blocked arrow waits in the list of the arrow that blocks it.
    std::vector<int> _cursor, _firstWaiting, _nextWaiting, _free;
    std::vector<bool> _gone, _lured;
    int _lures = 0, _inside = 0;
    std::vector<double> _log2;
    std::vector<Numbers> _needed;  // for each arrow the arrows that must leave before it
};

}  // namespace tools
