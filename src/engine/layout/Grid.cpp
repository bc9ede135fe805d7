#include "engine/layout/Grid.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr int DividedUp(int a, int b) {
    return a / b + (a % b > 0 ? 1 : 0);
}

}  // namespace

void GridStyle::Fields(Visitor& visit) {
    VISIT(Cell, Spacing, Corner, Axis, Align, Constraint, Count);
}

void Grid::Fields(Visitor& visit) {
    LayoutGroup::Fields(visit);
    GridStyle::Fields(visit);
}

int Grid::Fitting(engine::Axis axis) const {
    const float step = Part(Cell, axis) + Part(Spacing, axis);
    if (step <= 0) return 1;
    // The small addition is for rounding errors: a grid exactly as wide as three cells must hold three cells.
    const float cells = std::floor((InnerLength(axis) + Part(Spacing, axis) + 0.001f) / step);
    return static_cast<int>(std::clamp(cells, 1.0f, 100'000.0f));
}

float Grid::Length(engine::Axis axis, int cells) const {
    const auto count = static_cast<float>(cells);
    return cells > 0 ? count * Part(Cell, axis) + (count - 1) * Part(Spacing, axis) : 0;
}

LayoutWishes Grid::Measure(engine::Axis axis, std::span<const LayoutChild> children) {
    const int all = static_cast<int>(children.size());
    const int fixed = std::max(1, Count);
    const bool isWidth = axis == engine::Axis::Horizontal;
    int least = 0, preferred = 0;
    if (Constraint == GridLimit::Free) {
        // The grid can take any width from one cell on. Its height then follows from the width.
        least = isWidth ? std::min(all, 1) : DividedUp(all, Fitting(engine::Axis::Horizontal));
        preferred = isWidth ? static_cast<int>(std::ceil(std::sqrt(static_cast<float>(all)))) : least;
    } else {
        const bool isFixed = isWidth == (Constraint == GridLimit::Columns);
        least = preferred = isFixed ? fixed : DividedUp(all, fixed);
    }
    const float around = PaddingAlong(axis);
    return {Length(axis, least) + around, Length(axis, preferred) + around, 0};
}

void Grid::Place(engine::Axis axis, std::span<const LayoutChild> children) {
    if (children.empty()) return;
    const int all = static_cast<int>(children.size());
    const bool fillsRows = Axis == engine::Axis::Horizontal;

    // The number of cells in a line.
    int inLine = Fitting(Axis);
    if (Constraint != GridLimit::Free) {
        const bool isLineFixed = fillsRows == (Constraint == GridLimit::Columns);
        inLine = isLineFixed ? std::max(1, Count) : DividedUp(all, std::max(1, Count));
    }
    const int lines = DividedUp(all, inLine);
    const bool isInLine = axis == Axis;
    const int cells = isInLine ? std::min(inLine, all) : lines;

    const bool isReversed = axis == engine::Axis::Horizontal
                                ? Corner == Corner::TopRight || Corner == Corner::BottomRight
                                : Corner == Corner::BottomLeft || Corner == Corner::BottomRight;
    const float start = PaddingBefore(axis) + (InnerLength(axis) - Length(axis, cells)) * Part(Align, axis);
    const float step = Part(Cell, axis) + Part(Spacing, axis);
    for (int i = 0; i < all; ++i) {
        const int place = isInLine ? i % inLine : i / inLine;
        const auto cell = static_cast<float>(isReversed ? cells - 1 - place : place);
        Pin(*children[i].Rect, axis, start + cell * step, Part(Cell, axis));
    }
}

}  // namespace engine
