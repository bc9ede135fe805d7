#pragma once

#include "engine/base/Math.h"
#include "events/preparation/field/FieldLook.h"

namespace events::preparation {

/// How the background fills the screen: units for one of its own.
///
/// Phones see as much of its middle as covers them. Tablets see all of the landscape or more, with both
/// sides.
struct FieldLayout {
    float Factor = 1;
    engine::Vec2 Center;  // size of the middle part

    static FieldLayout Of(engine::Vec2 field, engine::Vec2 picture, engine::Vec2 landscape, bool isTablet);
};

}  // namespace events::preparation
