#pragma once

#include "gameplay/records/LevelData.h"

#include <string>
#include <vector>

namespace tools {

/// The difficulty of a level, measured by simulated players who release its arrows in random order.
struct Measures {
    int Arrows = 0;
    int Dots = 0;           // covered dots
    int FreeAtStart = 0;    // arrows that can leave at the start
    int LongestNarrow = 0;  // the longest series of moves with only one free arrow among more than 3
    bool IsPassable = false;
    // How rare free arrows are among those that are left, in bits, as the average of the whole game.
    double Search = 0;
    double Temptation = 0;  // the share of arrows that are blocked but look free
    /// Grows with the effort of a player. It follows from the values above and explains the simulated
    /// players' effort well.
    double Difficulty = 0;
};

Measures Measure(const gameplay::LevelData& level);

/// The reasons why a level is unfair or dull, in words: too few free arrows at the start, only one possible
/// order ...
std::vector<std::string> FaultsOfPlay(const gameplay::LevelData& level, const Measures& measures);

}  // namespace tools
