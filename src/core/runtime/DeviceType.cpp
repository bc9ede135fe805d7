#include "core/runtime/DeviceType.h"

#include <algorithm>
#include <cmath>

namespace core {

TypeOfMobileDevice DeviceTypeOf(engine::Vec2 size, float dpi) {
    constexpr float squarestPhone = 1.5f;
    constexpr float smallestTabletInches = 7.8f;
    const float aspect = std::max(size.X, size.Y) / std::min(size.X, size.Y);
    if (aspect <= squarestPhone || std::hypot(size.X, size.Y) / dpi >= smallestTabletInches) {
        return TypeOfMobileDevice::Tablet;
    }
    if (aspect > 1.9f) return TypeOfMobileDevice::PhoneX;
    return aspect > 1.778f ? TypeOfMobileDevice::Phone : TypeOfMobileDevice::Phone5;
}

}  // namespace core
