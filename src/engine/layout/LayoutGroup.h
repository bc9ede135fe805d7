#pragma once

#include "engine/layout/LayoutSource.h"
#include "engine/layout/Rect.h"

#include <array>
#include <span>

namespace engine {

/// A child as its group sees it during a pass: what it asks for is settled, no value is below 0.
struct LayoutChild {
    engine::Rect* Rect = nullptr;
    std::array<LayoutWishes, 2> Wishes;

    const LayoutWishes& Along(Axis axis) const { return Wishes[static_cast<std::size_t>(axis)]; }
};

/// Places its children each frame while it is enabled; see LayoutPass. Children that are inactive or
/// ignored aren't among those it is given.
class LayoutGroup : public Component, public LayoutSource {
public:
    using Needs = With<Rect>;
    void Fields(Visitor& visit);

    Edges Padding;

    /// What the group as a whole asks for, from what its children do.
    virtual LayoutWishes Measure(Axis axis, std::span<const LayoutChild> children) = 0;
    /// Sets the children's place and size along one axis; the group's own size is final.
    virtual void Place(Axis axis, std::span<const LayoutChild> children) = 0;

    /// As measured last.
    LayoutWishes Wishes(Axis axis) final { return _measured[static_cast<std::size_t>(axis)]; }

protected:
    float PaddingAlong(Axis axis) const {
        return axis == Axis::Horizontal ? Padding.Width() : Padding.Height();
    }
    float PaddingBefore(Axis axis) const { return axis == Axis::Horizontal ? Padding.Left : Padding.Top; }
    float InnerLength(Axis axis) const;
    /// From the left or the top edge.
    static void Pin(Rect& child, Axis axis, float inset, float size) {
        child.PinTo(axis == Axis::Horizontal ? Edge::Left : Edge::Top, inset, size);
    }

private:
    friend class LayoutPass;
    std::array<LayoutWishes, 2> _measured;
};

/// Sets its own rectangle's size each frame while it is enabled.
class LayoutFitter : public Component {
public:
    using Needs = With<Rect>;
    virtual void Fit(Axis axis, const LayoutWishes& own) = 0;
    /// False when the vertical half of a pass took away what the horizontal one relied on.
    /// The tree is then laid out once more.
    virtual bool Holds() const { return true; }
};

constexpr float Part(Vec2 v, Axis axis) {
    return axis == Axis::Horizontal ? v.X : v.Y;
}

}  // namespace engine
