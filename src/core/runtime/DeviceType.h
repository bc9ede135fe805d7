#pragma once

#include "engine/base/Math.h"

namespace core {

enum class TypeOfMobileDevice {
    Phone = 1,   // longer than 16:9
    Phone5 = 2,  // up to 16:9
    PhoneX = 4,  // longer than 1.9:1
    Tablet = 8,
    All = 15
};

/// By the screen's shape. Those of a phone's shape count as tablets from 7.8 inches on.
TypeOfMobileDevice DeviceTypeOf(engine::Vec2 size, float dpi);

}  // namespace core
