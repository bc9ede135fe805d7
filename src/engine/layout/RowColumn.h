#pragma once

#include "engine/layout/LayoutGroup.h"

namespace engine {

/// Children in a line. If they have more room than they prefer, the flexible ones share the rest. If they
/// have less, all shrink evenly, but never below their minimum: the last ones then stick out.
class LineGroup : public LayoutGroup {
public:
    void Fields(Visitor& visit);

    float Spacing = 0;
    Vec2 Align;                // where the children lie; 0..1 from the left and the top
    bool ControlWidth = true;  // sets the widths of the children, not only their places
    bool ControlHeight = true;
    bool ExpandWidth = false;  // treats every child as flexible in its width
    bool ExpandHeight = false;

    LayoutWishes Measure(Axis axis, std::span<const LayoutChild> children) override;
    void Place(Axis axis, std::span<const LayoutChild> children) override;

protected:
    explicit LineGroup(Axis along) : _along(along) {}

private:
    bool Controls(Axis axis) const { return axis == Axis::Horizontal ? ControlWidth : ControlHeight; }
    bool Expands(Axis axis) const { return axis == Axis::Horizontal ? ExpandWidth : ExpandHeight; }
    LayoutWishes Asked(Axis axis, const LayoutChild& child) const;
    LayoutWishes Sum(Axis axis, std::span<const LayoutChild> children) const;
    void PlaceAlong(std::span<const LayoutChild> children);
    void PlaceAcross(Axis axis, std::span<const LayoutChild> children);

    Axis _along;
};

class Row final : public LineGroup {
public:
    Row() : LineGroup(Axis::Horizontal) {}
};

class Column final : public LineGroup {
public:
    Column() : LineGroup(Axis::Vertical) {}
};

}  // namespace engine
