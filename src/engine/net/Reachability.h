#pragma once

namespace engine {

enum class Reach { None, Mobile, Local };

/// How the device reaches the network right now. Cheap enough to ask in every frame.
Reach Reachability();
inline bool IsOffline() {
    return Reachability() == Reach::None;
}

/// What the device does when it loses or finds the network: requests under way fail at once without one.
/// A desktop always has its own servers, so it counts as connected until it is told otherwise.
void SetReachability(Reach reach);

}  // namespace engine
