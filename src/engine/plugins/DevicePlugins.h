#pragma once

namespace engine {

/// The classes by which a game asks a device for its density, status bar, keyboard and rotation.
void AddDevicePlugins();

}  // namespace engine
