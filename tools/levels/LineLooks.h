#pragma once

#include "tools/levels/Grain.h"
#include "tools/levels/PlaceGrid.h"
#include "tools/levels/Recipe.h"

#include <vector>

namespace tools {

/// The costs of lines. Lower is better. A cost of about 1 means something that disturbs the eye.
struct Taste {
    Style For;
    double Turn;
    int LongSegment;  // this many steps in one direction cost nothing
    double LongStep;  // the cost of each further step
    double Straight;  // the cost of an arrow of 5 dots or more without a turn
    double Outline;   // a step along the edge of the shape; such lines make a picture easy to recognise
};

/// Calculates how well an arrow would look on a level with this style.
class LineLooks {
public:
    /// The average arrow should have `meanLength` dots.
    LineLooks(const Recipe& recipe, double meanLength);

    /// An empty line costs nothing.
    double Cost(const Line& line) const;
    /// Whether the plan wants a single line of any length at this place.
    bool IsWhole(int place) const { return _isWhole && _isCore[place]; }
    int LongestLine() const { return _longestLine; }  // every dot beyond this number has a cost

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
    // By place: whether it belongs to the hidden picture; without a picture all places do.
    std::vector<bool> _isCore;
    // By place: whether the shape contains it and the places to the right, below, and diagonally.
    std::vector<bool> _isSquare;
};

}  // namespace tools
