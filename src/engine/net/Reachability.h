#pragma once

namespace engine {

enum class Reach { None, Mobile, Local };

/// The device's current connection to the network. Quick enough for every frame.
Reach Reachability();
inline bool IsOffline() {
    return Reachability() == Reach::None;
}

/// Changes the device's connection, as when a phone loses its network. All running requests then fail at
/// once. A desktop counts as connected, because it has its local servers.
void SetReachability(Reach reach);

}  // namespace engine
