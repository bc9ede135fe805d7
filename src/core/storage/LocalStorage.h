#pragma once

#include "core/storage/IO.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <string>
#include <typeinfo>

namespace core {

struct LocalStorageConfig {
    int BackupsToKeep = 2;  // the number of older copies of each file, from 0 to 10
};

/// Keeps the game's records on the disk. It must be made on the main thread, before anything is read: it
/// deletes unfinished files, and finishes the deed that was incomplete when the game was last killed, if
/// there is one.
///
/// Use `SavedRecord` for records, `SavedBytes` for other files, `Deed` to save several together, and
/// `OldData` for data of older versions of the game. All changes reach the disk in the order of the calls.
class LocalStorage final : public engine::Tracked {
public:
    explicit LocalStorage(const LocalStorageConfig& config = {});

    /// Waits until all saved data are on the disk. Call this if the game may be killed next. Returns false if
    /// some must wait, for example because the disk is full.
    bool Finish() { return _io.Finish(); }

    /// Deletes all data of the player, and waits until they are gone.
    void RemoveUserData();
    /// Raised when all saved data must be removed. `SavedRecord` and `SavedBytes` remove their own data. The
    /// event may be raised twice, for example if the disk is full.
    engine::Event<> UserDataRemoved;
    /// Raised when the disk has no room for a save, which then waits and is tried again with every later one.
    /// Only the first attempt raises it. The game can ask the player to make room.
    engine::Event<> OutOfDiskSpace;

    /// Access to the files, only for the classes that save them.
    IO& Disk() { return _io; }
    /// The path of a file. Its name may contain folders. Throws if it leads out of the directory.
    engine::Path PathOf(
        const engine::Path& directory, const std::string& fileName, const std::type_info& record);

private:
    IO _io;
};

}  // namespace core
