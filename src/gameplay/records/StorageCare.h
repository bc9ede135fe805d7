#pragma once

namespace core {
class LocalStorage;
}

namespace gameplay {

/// Saves all data before the system may kill the game, and deletes the player's data when the player asks for
/// it.
void KeepInStepWithApp(core::LocalStorage& storage);

}  // namespace gameplay
