#pragma once

#include "tools/levels/Grain.h"
#include "tools/levels/PlaceGrid.h"
#include "tools/levels/Recipe.h"

#include <vector>

namespace tools {

/// What lines cost. All scores: lower is better, and about 1 is a thing that the eye stumbles over.
struct Taste {
    Style For;
    double Turn;
    int LongSegment;  // steps in one direction that cost nothing
    double LongStep;  // each one more
    double Straight;  // an arrow of 5 dots or more without a turn
    double Outline;   // a step along the edge of the shape: such lines make a picture readable
};

/// Judges how well an arrow would look on a level of some style.
class LineLooks {
public:
    /// Arrows should have about `meanLength` dots.
    LineLooks(const Recipe& recipe, double meanLength);

    /// An empty line costs nothing.
    double Cost(const Line& line) const;
    /// Whether the line there should be a single one, however long.
    bool IsWhole(int place) const { return _isWhole && _isCore[place]; }
    int LongestLine() const { return _longestLine; }  // more dots cost

private:
    bool IsOutline(int from, int to) const;
    bool IsAgainstWind(int place, int step) const;

    Taste _taste;
    Grain _grain;
    int _longestLine;
    int _stride;
    Wind _wind;
    bool _hides = false;
    bool _isWhole;
    PlaceGrid _grid;
    std::vector<bool> _isCore;    // by place: of the hidden picture; where there is none, all
    std::vector<bool> _isSquare;  // by place: the shape holds it and those to the right, below and between
};

}  // namespace tools
