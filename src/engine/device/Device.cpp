#include "engine/device/Device.h"

#include "engine/base/Services.h"

#include <stdexcept>

namespace engine {

namespace {
struct DeviceHolder {
    std::unique_ptr<DeviceBase> Held;
};
}  // namespace

DeviceBase& Device() {
    if (const auto& device = Service<DeviceHolder>().Held) return *device;
    throw std::logic_error("there is no device yet");
}

void SetDevice(std::unique_ptr<DeviceBase> device) {
    Service<DeviceHolder>().Held = std::move(device);
}

}  // namespace engine
