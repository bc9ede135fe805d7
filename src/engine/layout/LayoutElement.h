#pragma once

#include "engine/layout/LayoutSource.h"
#include "engine/layout/Rect.h"

namespace engine {

/// What the author says about a rectangle's size, for the group it lies in. -1: not set.
/// It speaks to the parent only: a group on the same node shares out by its children.
class LayoutElement final : public Component, public LayoutSource {
public:
    using Needs = With<Rect>;
    void Fields(Visitor& visit);

    Vec2 Min{-1, -1};
    Vec2 Preferred{-1, -1};
    Vec2 Flexible{-1, -1};
    int Priority = 0;
    bool Ignore = false;  // the group neither counts nor places it

    LayoutWishes Wishes(Axis axis) override;
    int LayoutPriority() const override { return Priority; }
};

}  // namespace engine
