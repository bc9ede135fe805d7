#include "tools/levels/LineLooks.h"

#include <algorithm>
#include <array>
#include <cstdlib>

namespace tools {

namespace {

constexpr std::array Tastes{
    Taste{Style::Plain, 0, 7, 0.12, 0.5, 0},
    Taste{Style::Curly, -0.2, 4, 0.4, 1.2, 0},
    Taste{Style::Calm, 0.12, 12, 0.12, 0.1, 0},
    Taste{Style::Stripes, 0.18, 100, 0, 0.2, 0},
    Taste{Style::Picture, 0, 12, 0.12, 0.3, -0.5},
    Taste{Style::Ripples, 0, 14, 0.06, 0.15, -0.8},
};
constexpr Taste Grained{Style::Plain, 0, 12, 0.08, 0.5, 0};  // for styles that have no row in this table
constexpr double Across = 0.3;                               // the cost of a step that leaves the grain
constexpr double Hole = 6, TwoDots = 1.2, ThreeDots = 0.35, DotTooMany = 0.3;
constexpr double WrongHead = 1.5;  // the cost of a head that doesn't point in the planned direction
// The cost of a step along the edge of a hidden picture. It is below 0, because players must recognise the
// picture.
constexpr double HiddenOutline = -1.5;
// The cost of each line of a hidden picture: a few long lines show it better than many short ones.
constexpr double HiddenLine = 5;
constexpr double OneOfMany = 4;  // the cost of each line in a picture that should be a single line
constexpr double ShortStep = 0.15, NextShortStep = 0.25;

Taste TasteOf(Style style) {
    const auto taste = std::ranges::find_if(Tastes, [&](const Taste& each) { return each.For == style; });
    return taste == Tastes.end() ? Grained : *taste;
}

}  // namespace

LineLooks::LineLooks(const Recipe& recipe, double meanLength)
    : _taste(TasteOf(recipe.Look)), _grain(recipe),
      _longestLine(std::clamp(static_cast<int>(4 * meanLength), 18, 45)) {
    const Shape& shape = recipe.Dots;
    const PlaceGrid grid{shape.Width, shape.Height};
    const bool hides = shape.HasCore();
    if (hides) _taste.Outline = HiddenOutline;
    _hides = hides;
    _stride = grid.Stride();
    _wind = recipe.About.Heads;
    _isWhole = recipe.About.Whole != 0;
    _grid = grid;
    _isSquare.assign(grid.Size(), false);
    _isCore.assign(grid.Size(), !hides);
    for (int y = 0; y < shape.Height; ++y) {
        for (int x = 0; x < shape.Width; ++x) {
            const auto isLikeIt = [&](int otherX, int otherY) {
                return shape.Has(otherX, otherY) && shape.IsCore(otherX, otherY) == shape.IsCore(x, y);
            };
            _isSquare[grid.At(x, y)] =
                shape.Has(x, y) && isLikeIt(x + 1, y) && isLikeIt(x, y + 1) && isLikeIt(x + 1, y + 1);
            if (hides) _isCore[grid.At(x, y)] = shape.IsCore(x, y);
        }
    }
}

/// Whether a step runs along the edge of the shape. A step inside the shape has a full square of four dots on
/// both sides.
bool LineLooks::IsOutline(int from, int to) const {
    const int first = std::min(from, to);
    const int beside = std::abs(to - from) == 1 ? _stride : 1;
    return !_isSquare[first] || !_isSquare[first - beside];
}

bool LineLooks::IsAgainstWind(int place, int step) const {
    const int up = -_stride, down = _stride, left = -1, right = 1;
    // The place's distances from the middle of the field, doubled, so that they are whole numbers.
    const int x = 2 * _grid.X(place) + 1 - _grid.Width, y = 2 * _grid.Y(place) + 1 - _grid.Height;
    const bool isAside = std::abs(x) * _grid.Height > std::abs(y) * _grid.Width;
    switch (_wind) {
    case Wind::Any:
        return false;
    case Wind::Up:
        return step != up;
    case Wind::Down:
        return step != down;
    case Wind::Left:
        return step != left;
    case Wind::Right:
        return step != right;
    case Wind::Apart:
        return step != (x < 0 ? left : right);
    case Wind::Together:
        return step != (x < 0 ? right : left);
    case Wind::Whirl:
        return step != (isAside ? (x < 0 ? up : down) : (y < 0 ? right : left));
    case Wind::Inward:
        return step != (isAside ? (x < 0 ? right : left) : (y < 0 ? down : up));
    }
    return false;
}

double LineLooks::Cost(const Line& line) const {
    const int size = static_cast<int>(line.size());
    if (size == 0) return 0;
    if (size == 1) return Hole;
    if (_isWhole && _isCore[line[0]]) return OneOfMany;
    double cost = size == 2 ? TwoDots : size == 3 ? ThreeDots : 0;
    const bool isHidden = _hides && _isCore[line[0]];
    cost += isHidden ? HiddenLine : DotTooMany * std::max(0, size - _longestLine);
    if (IsAgainstWind(line[size - 1], line[size - 1] - line[size - 2])) cost += WrongHead;

    int turns = 0, length = 0, shortOnes = 0;
    for (int i = 1; i < size; ++i) {
        const bool isOutline = _taste.Outline != 0 && _isCore[line[i]] && IsOutline(line[i - 1], line[i]);
        if (isOutline) cost += _taste.Outline;
        if (!isHidden && _grain.IsAcross(line[i - 1], line[i])) cost += Across;
        ++length;
        const bool isLast = i == size - 1;
        if (!isLast && line[i + 1] - line[i] == line[i] - line[i - 1]) continue;
        cost += _taste.LongStep * std::max(0, length - _taste.LongSegment);
        const bool isInner = turns > 0 && !isLast;
        shortOnes = isInner && length == 1 && !isOutline ? shortOnes + 1 : 0;
        if (shortOnes > 0) cost += ShortStep + NextShortStep * (shortOnes - 1);
        turns += !isLast;
        length = 0;
    }
    if (turns == 0 && size >= 5) cost += _taste.Straight;
    return cost + _taste.Turn * turns;
}

}  // namespace tools
