#pragma once

#include "engine/layout/LayoutGroup.h"

namespace engine {

enum class Corner { TopLeft, TopRight, BottomLeft, BottomRight };
InCamelCase Names(Corner);

/// What is fixed in a grid: nothing (as many columns as fit), or the number of columns or rows.
enum class GridLimit { Free, Columns, Rows };
InCamelCase Names(GridLimit);

/// How a grid is laid out.
struct GridStyle {
    void Fields(Visitor& visit);

    Vec2 Cell{100, 100};
    Vec2 Spacing;
    engine::Corner Corner = engine::Corner::TopLeft;  // where the first child lies
    engine::Axis Axis = engine::Axis::Horizontal;     // the way in which cells are filled first
    Vec2 Align;                                       // of the filled block; 0..1 from the left and the top
    GridLimit Constraint = GridLimit::Free;
    int Count = 1;  // columns or rows, if they are fixed
};

/// Children in cells of one size, whatever they ask for.
class Grid final : public LayoutGroup, public GridStyle {
public:
    void Fields(Visitor& visit);

    LayoutWishes Measure(engine::Axis axis, std::span<const LayoutChild> children) override;
    void Place(engine::Axis axis, std::span<const LayoutChild> children) override;

private:
    /// Cells that fit into the rectangle, at least one.
    int Fitting(engine::Axis axis) const;
    float Length(engine::Axis axis, int cells) const;
};

}  // namespace engine
