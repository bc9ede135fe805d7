#pragma once

#include "engine/layout/Rect.h"

namespace engine {

/// Hides all below its node that lies outside its rectangle. If rotated, it uses the upright box around it.
class ClipRect final : public Component {
public:
    using Needs = With<Rect>;
    void Fields(Visitor& visit);

    Vec2 Around;  // what lies so near to its sides, and to its ends, still shows
};

/// Hides all below its node that lies outside the shape of the graphic on this node. Up to 8 may be nested.
class ShapeMask final : public Component {
public:
    void Fields(Visitor& visit);

    bool ShowGraphic = true;  // whether the graphic itself is drawn, too
    bool Inverted = false;    // hides what lies inside the shape instead
};

}  // namespace engine
