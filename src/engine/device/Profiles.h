#pragma once

#include "engine/base/Math.h"

#include <span>
#include <string_view>

namespace engine {

/// A kind of device that a desktop run pretends to be. Sizes are pixels, upright.
struct DeviceProfile {
    std::string_view Name;
    Vec2 Size;
    float Scale;  // pixels a unit
    float Dpi;
    float StatusBar;
    float BottomInset;
    int MemoryMb;
};

std::span<const DeviceProfile> DeviceProfiles();
/// None when there is no such profile.
const DeviceProfile* FindProfile(std::string_view name);
/// For people: phone|tall|...
std::string_view ProfileNames();

}  // namespace engine
