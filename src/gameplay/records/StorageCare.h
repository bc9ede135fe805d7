#pragma once

namespace core {
class LocalStorage;
}

namespace gameplay {

/// Keeps the storage in step with the app. All data are saved before the system may kill the game, and the
/// player's data are deleted when the player asks for it.
void KeepInStepWithApp(core::LocalStorage& storage);

}  // namespace gameplay
