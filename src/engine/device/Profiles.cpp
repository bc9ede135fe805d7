#include "engine/device/Profiles.h"

#include "engine/data/ValueText.h"

#include <algorithm>
#include <array>
#include <string>

namespace engine {

std::span<const DeviceProfile> DeviceProfiles() {
    static constexpr std::array profiles{
        DeviceProfile{"phone", {1125, 2436}, 3, 458, 132, 48, 6000},
        DeviceProfile{"tall", {1080, 2400}, 3, 409, 84, 48, 4000},
        DeviceProfile{"narrow", {640, 1136}, 2, 326, 40, 0, 2000},
        DeviceProfile{"tablet", {1600, 2560}, 2, 286, 48, 32, 4000},
        DeviceProfile{"small_tablet", {1536, 2048}, 2, 264, 48, 32, 3000},
    };
    return profiles;
}

const DeviceProfile* FindProfile(std::string_view name) {
    const auto profiles = DeviceProfiles();
    const auto at = std::ranges::find_if(profiles, [&](auto& p) { return p.Name == name; });
    return at == profiles.end() ? nullptr : &*at;
}

std::string_view ProfileNames() {
    static const std::string names = Join(DeviceProfiles(), "|", &DeviceProfile::Name);
    return names;
}

}  // namespace engine
