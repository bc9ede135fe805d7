#pragma once

#include "engine/layout/Rect.h"

namespace engine {

/// Cuts everything below its node to its rectangle. A rotated one cuts to its bounding box.
class ClipRect final : public Component {
public:
    using Needs = With<Rect>;

    float Around = 0;  // so many units beyond its sides are still seen
};

/// Cuts everything below its node to the shape of the graphic on this node. Up to 8 may lie in one another.
class ShapeMask final : public Component {
public:
    void Fields(Visitor& visit);

    bool ShowGraphic = true;  // whether the shape itself is drawn as well
    bool Inverted = false;    // a hole: only what lies outside the shape is drawn
};

}  // namespace engine
