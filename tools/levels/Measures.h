#pragma once

#include "gameplay/records/LevelData.h"

#include <string>
#include <vector>

namespace tools {

/// How a level plays, found by letting simulated players release its arrows in random order.
struct Measures {
    int Arrows = 0;
    int Dots = 0;           // covered
    int FreeAtStart = 0;    // arrows that may leave at once
    int LongestNarrow = 0;  // most releases in a row with one free arrow among more than 3
    bool IsPassable = false;
    double Search = 0;      // how rare free arrows are among those left, in bits, averaged over the game
    double Temptation = 0;  // share of the arrows left that are blocked but look free
    /// Grows with the work of a player. Follows simulated players, whose effort it explains well.
    double Difficulty = 0;
};

Measures Measure(const gameplay::LevelData& level);

/// What makes a level unfair or dull to play, in words: too few free arrows at the start, a single file ...
std::vector<std::string> FaultsOfPlay(const gameplay::LevelData& level, const Measures& measures);

}  // namespace tools
