#pragma once

#include "engine/base/Math.h"

#include <span>
#include <string_view>

namespace engine {

/// A kind of device that the desktop can imitate. Sizes are pixels of the upright device.
struct DeviceProfile {
    std::string_view Name;
    Vec2 Size;
    float Scale;  // pixels per unit
    float Dpi;
    float StatusBar;
    float BottomInset;  // 16 units for the line at the lower edge; 0 on a device with a home button
    int MemoryMb;
};

std::span<const DeviceProfile> DeviceProfiles();
/// Finds a profile by name, or returns none.
const DeviceProfile* FindProfile(std::string_view name);
/// All names for help texts: phone|tall|...
std::string_view ProfileNames();

}  // namespace engine
