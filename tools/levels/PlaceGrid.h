#pragma once

#include <vector>

namespace tools {

/// The dots of a field as one row of numbers, with an edge around the field. Code that walks over the field
/// only has to stop at the edge.
struct PlaceGrid {
    int Width = 0, Height = 0;

    int Stride() const { return Width + 2; }  // the difference between a place and the one below it
    int Size() const { return Stride() * (Height + 2); }
    int At(int x, int y) const { return (y + 1) * Stride() + x + 1; }
    int X(int place) const { return place % Stride() - 1; }
    int Y(int place) const { return place / Stride() - 1; }
};

/// The places of an arrow, from the tail.
using Line = std::vector<int>;

}  // namespace tools
