#pragma once

#include "engine/base/Ref.h"

#include <functional>

namespace core {

class LocalStorage;

/// Makes one deed of all that is saved and removed while it lives: whatever is killed a moment later, the
/// next start finds all of it done or nothing. Whoever is called meanwhile saves as always and needs not
/// know:
///
///     {
///         const core::Deed win(_storage);
///         _profile.AddLevelsCompleted(mode, 1);  // saves the profile
///         Tell(&ILevelListener::OnLevelWon);     // features save what the level gave
///         _levelSave.Remove();
///     }
///
/// The disk does it later, in the order of the calls, so no frame waits. A deed within a deed joins it.
/// When one of its records can't be stored, none is, and all owners are told the reason. A full disk only
/// delays it, but refuses one with a download: keep those apart from what is the player's.
/// Main thread; it must not outlive the call in which it was made, so never keep one across frames.
class Deed {
public:
    explicit Deed(LocalStorage& storage);
    ~Deed();
    Deed(const Deed&) = delete;
    Deed& operator=(const Deed&) = delete;

    /// Calls back in a later frame, once all is safe. Never, if something could not be written.
    void WhenSafe(const engine::Tracked& owner, std::function<void()> next) const;

private:
    LocalStorage& _storage;
};

}  // namespace core
