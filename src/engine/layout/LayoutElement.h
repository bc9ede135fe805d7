#pragma once

#include "engine/layout/LayoutSource.h"
#include "engine/layout/Rect.h"

namespace engine {

/// Sizes that an author sets for a rectangle. They are wishes to the group around the rectangle; -1 means not
/// set. A group on the same node doesn't use them for its own children.
class LayoutElement final : public Component, public LayoutSource {
public:
    using Needs = With<Rect>;
    void Fields(Visitor& visit);

    Vec2 Min{-1, -1};
    Vec2 Preferred{-1, -1};
    Vec2 Flexible{-1, -1};
    int Priority = 0;
    bool Ignore = false;  // the group skips this child

    LayoutWishes Wishes(Axis axis) override;
    int LayoutPriority() const override { return Priority; }
};

}  // namespace engine
