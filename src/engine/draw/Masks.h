#pragma once

#include "engine/layout/Rect.h"

namespace engine {

/// Hides all below its node that lies outside the node's rectangle. If that is rotated, the upright box
/// around it counts.
class ClipRect final : public Component {
public:
    using Needs = With<Rect>;
    void Fields(Visitor& visit);

    Vec2 Around;  // how far beyond the rectangle things still show: to the sides, and above and below
};

/// Hides all below its node that lies outside the shape of the graphic on this node. Where several opaque
/// pictures reach the shape's edge, a trace of the lower ones shows there.
class ShapeMask final : public Component {
public:
    void Fields(Visitor& visit);

    bool ShowGraphic = true;  // whether the graphic itself is drawn, too
    bool Inverted = false;    // hides what lies inside the shape instead
};

}  // namespace engine
