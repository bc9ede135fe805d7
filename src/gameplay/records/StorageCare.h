#pragma once

namespace core {
class LocalStorage;
}

namespace gameplay {

/// Keeps the storage in step with the app: what was saved is safe before the game may be killed, and the
/// player's data go when they want them gone.
void KeepInStepWithApp(core::LocalStorage& storage);

}  // namespace gameplay
