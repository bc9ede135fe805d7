#pragma once

#include "engine/base/Math.h"

namespace core {

enum class TypeOfMobileDevice {
    Phone = 1,   // for screens longer than 16:9
    Phone5 = 2,  // for screens up to 16:9
    PhoneX = 4,  // for screens longer than 1.9:1
    Tablet = 8,
    All = 15
};

/// The type follows from the shape of the screen. From 7.8 inches on, every device counts as a tablet.
TypeOfMobileDevice DeviceTypeOf(engine::Vec2 size, float dpi);

}  // namespace core
