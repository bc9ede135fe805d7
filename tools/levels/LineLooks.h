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
    int LongSegment;  // a line may run straight for this many steps without a cost
    double LongStep;  // the cost of each further straight step
    double Straight;  // the cost of an arrow of 5 dots or more without a turn
    // The cost of a step along the edge of the shape. Lines along it make a picture easy to recognise.
    double Outline;
};

/// Calculates how well an arrow would look on a level with this style.
class LineLooks {
public:
    /// The average arrow should have `meanLength` dots.
    LineLooks(const Recipe& recipe, double meanLength);

    /// An empty line costs nothing.
    double Cost(const Line& line) const;
    /// Whether this place is in a hidden picture that should be a single line of any length.
    bool IsWhole(int place) const { return _isWhole && _isCore[place]; }
    int LongestLine() const { return _longestLine; }  // every dot of a line beyond this number has a cost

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
    // Whether each place belongs to the hidden picture. Without a picture all places do.
    std::vector<bool> _isCore;
    // Whether the shape contains each place together with the places to its right, below it, and diagonally.
    std::vector<bool> _isSquare;
};

}  // namespace tools
