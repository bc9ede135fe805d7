#include "platform/delivery/WharfHeaders.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/device/Device.h"

#include <cmath>

namespace platform {

engine::HttpHeaders WharfHeaders(const WharfBuild& build) {
    engine::HttpHeaders headers;
    const auto add = [&](const char* name, std::string value) {
        if (!value.empty()) headers.emplace_back(name, std::move(value));
    };
    const auto pixels = [](float length) { return std::to_string(std::lround(length)); };
    const engine::DesktopDevice& device = engine::Device();
    if (device.MemoryMb() > 0) add("x-quell-ram", std::to_string(device.MemoryMb()));
    add("x-quell-platform", build.Platform);
    add("x-quell-app-version", device.Version());
    add("x-quell-screen-resolution", pixels(device.Size().X) + "x" + pixels(device.Size().Y));
    const auto* texts = core::ProjectContext::TryGetInstance<core::LocalizationController>();
    add("x-quell-locale", texts ? texts->GetActual() : "");
    add("x-quell-status", std::string(engine::NameOf(build.Status)));
    add("Content-Type", "application/octet-stream");
    return headers;
}

}  // namespace platform
