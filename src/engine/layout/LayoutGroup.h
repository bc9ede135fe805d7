#pragma once

#include "engine/layout/LayoutSource.h"
#include "engine/layout/Rect.h"

#include <array>
#include <span>

namespace engine {

/// A child of the group that is being laid out. All sizes that the child asks for are known, and none is
/// below 0.
struct LayoutChild {
    engine::Rect* Rect = nullptr;
    std::array<LayoutWishes, 2> Wishes;

    const LayoutWishes& Along(Axis axis) const { return Wishes[static_cast<std::size_t>(axis)]; }
};

/// A component that places its children in each frame; see `LayoutPass`. It doesn't get children that are
/// inactive or set to `Ignore`.
class LayoutGroup : public Component, public LayoutSource {
public:
    using Needs = With<Rect>;
    void Fields(Visitor& visit);

    Edges Padding;

    /// Returns the size that the group needs for these children.
    virtual LayoutWishes Measure(Axis axis, std::span<const LayoutChild> children) = 0;
    /// Sets places and sizes of the children along one axis. The group's own size is final by then.
    virtual void Place(Axis axis, std::span<const LayoutChild> children) = 0;

    /// The size that the group needs, as the last `Measure` returned it.
    LayoutWishes Wishes(Axis axis) final { return _measured[static_cast<std::size_t>(axis)]; }

protected:
    float PaddingAlong(Axis axis) const {
        return axis == Axis::Horizontal ? Padding.Width() : Padding.Height();
    }
    float PaddingBefore(Axis axis) const { return axis == Axis::Horizontal ? Padding.Left : Padding.Top; }
    float InnerLength(Axis axis) const;
    /// Places a child at a distance from the left or the top edge.
    static void Pin(Rect& child, Axis axis, float inset, float size) {
        child.PinTo(axis == Axis::Horizontal ? Edge::Left : Edge::Top, inset, size);
    }

private:
    friend class LayoutPass;
    std::array<LayoutWishes, 2> _measured;
};

/// A component that sets the size of its own rectangle in each frame.
class LayoutFitter : public Component {
public:
    using Needs = With<Rect>;
    virtual void Fit(Axis axis, const LayoutWishes& own) = 0;
    /// Whether the size of the rectangle is still right. It isn't if the height has changed after the width
    /// was set. The tree is then laid out once more.
    virtual bool Holds() const { return true; }
};

constexpr float Part(Vec2 v, Axis axis) {
    return axis == Axis::Horizontal ? v.X : v.Y;
}

}  // namespace engine
