#pragma once

namespace engine {

/// Keys of the desktop that do to the device what a player's hands do to a phone, and show what goes on.
void StartHotKeys();

}  // namespace engine
