#pragma once

#include "engine/base/Ref.h"

#include <functional>

namespace core {

class LocalStorage;

/// Saves several things together. All that is saved and removed while a `Deed` exists becomes one change: if
/// the game is killed, the next start finds either all of it or nothing. The code that saves needn't know
/// about the deed:
///
///     {
///         const core::Deed win(_storage);
///         _profile.AddLevelsCompleted(mode, 1);  // saves the profile
///         Tell(&ILevelListener::OnLevelWon);     // features save what the player got
///         _levelSave.Remove();
///     }
///
/// Another thread writes it to the disk later, in the order of the calls. A deed inside another one belongs
/// to it. If one of the records can't be written, its owner is told why, and all others are still saved. If
/// the disk is full, the deed waits, but one that contains a download is refused: so never save downloads
/// together with the player's data.
///
/// Main thread only. Make it as a local variable, never keep it across frames.
class Deed {
public:
    explicit Deed(LocalStorage& storage);
    ~Deed();
    Deed(const Deed&) = delete;
    Deed& operator=(const Deed&) = delete;

    /// Calls `next` in a later frame, when all changes of the deed are on the disk. Never calls it if one of
    /// them couldn't be written.
    void WhenSafe(const engine::Tracked& owner, std::function<void()> next) const;

private:
    LocalStorage& _storage;
};

}  // namespace core
