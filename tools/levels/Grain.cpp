#include "tools/levels/Grain.h"

#include <algorithm>
#include <array>
#include <cstdlib>

namespace tools {

namespace {

/// A dot, as its distances from the field's edges and from the nearest place without arrows.
struct Spot {
    int Left, Top, Right, Bottom;
    int Depth;

    int Side() const { return std::min(Left, Right); }
    int End() const { return std::min(Top, Bottom); }
};

constexpr int Upright = 1000;  // added to the numbers of columns, so that they differ from those of rows

int Row(const Spot& spot) {
    return spot.Top;
}
int Column(const Spot& spot) {
    return Upright + spot.Left;
}

/// Stairs with two steps down and two to the side. Side by side they fill the field.
int Stair(int x, int y) {
    constexpr std::array run{0, 1, 2, 1};
    return x - y - run[(x + y) & 3];
}

int Quarters(const Spot& spot) {
    return (spot.Left < spot.Right) == (spot.Top < spot.Bottom) ? Row(spot) : Column(spot);
}

int Parquet(const Spot& spot) {
    constexpr int block = 4;
    return (spot.Left / block + spot.Top / block) % 2 == 0 ? Row(spot) : Column(spot);
}

int Bands(const Spot& spot) {
    constexpr int band = 4;
    return spot.Top / band % 2 == 0 ? Column(spot) + Upright * (spot.Top / band) : Row(spot);
}

int Rays(const Spot& spot) {
    return spot.End() < spot.Side() ? Column(spot) : Row(spot);
}

int Ribs(const Spot& spot) {
    constexpr int spine = 4;
    if (std::abs(spot.Left - spot.Right) < spine) return Column(spot);
    return spot.Left < spot.Right ? Row(spot) : -1 - Row(spot);
}

/// Rings inside each other, in squares of about seven dots.
int Tiles(const Spot& spot) {
    constexpr int tile = 7;
    const auto split = [](int at, int size) {
        const int count = std::max(1, (size + tile / 2) / tile);
        const int number = at * count / size;
        const int from = (number * size + count - 1) / count, end = ((number + 1) * size + count - 1) / count;
        return std::pair(number, std::min(at - from, end - 1 - at));
    };
    const auto [column, side] = split(spot.Left, spot.Left + spot.Right + 1);
    const auto [row, height] = split(spot.Top, spot.Top + spot.Bottom + 1);
    return Upright * (row + 10 * column) + std::min(side, height);
}

struct Pattern {
    Style For;
    int (*Strand)(const Spot&);
};
constexpr std::array Patterns{
    Pattern{Style::Ripples, [](const Spot& spot) { return spot.Depth; }},
    Pattern{Style::Arches, [](const Spot& spot) { return std::min(spot.Side(), spot.Top); }},
    Pattern{Style::Corner, [](const Spot& spot) { return std::min(spot.Left, spot.Top); }},
    Pattern{Style::Steps, [](const Spot& spot) { return Stair(spot.Left, spot.Top); }},
    Pattern{Style::Diamonds, [](const Spot& spot) { return Stair(spot.Side(), Upright - spot.End()); }},
    Pattern{Style::Quarters, &Quarters},
    Pattern{Style::Parquet, &Parquet},
    Pattern{Style::Bands, &Bands},
    Pattern{Style::Rays, &Rays},
    Pattern{Style::Ribs, &Ribs},
    Pattern{Style::Tiles, &Tiles},
};

int DepthAt(const Shape& shape, int x, int y) {
    for (int depth = 0;; ++depth) {
        for (int dy = -depth; dy <= depth; ++dy) {
            for (int dx = -depth; dx <= depth; ++dx) {
                if (!shape.Has(x + dx, y + dy)) return depth;
            }
        }
    }
}

}  // namespace

Grain::Grain(const Recipe& recipe) {
    const Shape& shape = recipe.Dots;
    const PlaceGrid grid{shape.Width, shape.Height};
    _strands.assign(grid.Size(), 0);
    const auto pattern =
        std::ranges::find_if(Patterns, [&](const Pattern& each) { return each.For == recipe.Look; });
    if (pattern == Patterns.end()) return;
    for (int y = 0; y < shape.Height; ++y) {
        for (int x = 0; x < shape.Width; ++x) {
            Spot spot{x, y, shape.Width - 1 - x, shape.Height - 1 - y, DepthAt(shape, x, y)};
            // A dot in the right half gets the strand of its mirror image in the left half.
            if (recipe.Repeat != Symmetry::Free && spot.Left > spot.Right) {
                std::swap(spot.Left, spot.Right);
                if (recipe.Repeat == Symmetry::Turned) std::swap(spot.Top, spot.Bottom);
            }
            if ((recipe.Seed - 1) & 1) std::swap(spot.Left, spot.Right);
            if ((recipe.Seed - 1) & 2) std::swap(spot.Top, spot.Bottom);
            _strands[grid.At(x, y)] = pattern->Strand(spot);
        }
    }
}

}  // namespace tools
