#pragma once

#include "engine/base/Math.h"
#include "events/preparation/field/FieldLook.h"

namespace events::preparation {

/// The size of the background picture on the screen. `Factor` scales the picture's own units.
///
/// On phones, its middle part covers the screen. On tablets, the whole landscape does, with both sides.
struct FieldLayout {
    float Factor = 1;
    engine::Vec2 Center;  // size of the background's middle part

    static FieldLayout Of(engine::Vec2 field, engine::Vec2 picture, engine::Vec2 landscape, bool isTablet);
};

}  // namespace events::preparation
