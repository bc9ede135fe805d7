#pragma once

#include "engine/layout/LayoutGroup.h"

namespace engine {

enum class Corner { TopLeft, TopRight, BottomLeft, BottomRight };
InCamelCase Names(Corner);

/// What a grid fixes: nothing (as many columns as fit), or the number of columns or rows.
enum class GridLimit { Free, Columns, Rows };
InCamelCase Names(GridLimit);

/// The settings of a grid.
struct GridStyle {
    void Fields(Visitor& visit);

    Vec2 Cell{100, 100};
    Vec2 Spacing;
    engine::Corner Corner = engine::Corner::TopLeft;  // where the first child goes
    engine::Axis Axis = engine::Axis::Horizontal;     // whether rows or columns are filled first
    Vec2 Align;  // where the filled cells lie; 0..1 from the left and the top
    GridLimit Constraint = GridLimit::Free;
    int Count = 1;  // the number of columns or rows, if it is fixed
};

/// Puts its children into cells of the same size, whatever size they ask for.
class Grid final : public LayoutGroup, public GridStyle {
public:
    void Fields(Visitor& visit);

    LayoutWishes Measure(engine::Axis axis, std::span<const LayoutChild> children) override;
    void Place(engine::Axis axis, std::span<const LayoutChild> children) override;

private:
    /// The number of cells that fit into the rectangle, at least 1.
    int Fitting(engine::Axis axis) const;
    float Length(engine::Axis axis, int cells) const;
};

}  // namespace engine
