#pragma once

namespace engine {

/// Adds keys for developers: they turn the device, send it to the background and so on, and show the game's
/// state.
void StartHotKeys();

}  // namespace engine
