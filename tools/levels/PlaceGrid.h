#pragma once

#include <cstddef>
#include <vector>

namespace tools {

/// The dots of a field in one row of numbers, with an edge all around them: a walk that stops at the edge
/// needs no other bounds.
struct PlaceGrid {
    int Width = 0, Height = 0;

    int Stride() const { return Width + 2; }  // from a place to the one below
    int Size() const { return Stride() * (Height + 2); }
    int At(int x, int y) const { return (y + 1) * Stride() + x + 1; }
    int X(int place) const { return place % Stride() - 1; }
    int Y(int place) const { return place / Stride() - 1; }
};

/// The places of an arrow, tail first.
using Line = std::vector<int>;

}  // namespace tools
