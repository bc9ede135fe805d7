#pragma once

#include "core/storage/IO.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <string>
#include <typeinfo>

namespace core {

struct LocalStorageConfig {
    /// Older copies of each file, from 0 to 10. Never raise it in an update: in a ring that has gone round,
    /// the additional names would close the gap that marks the newest copy.
    int BackupsToKeep = 2;
};

/// Where the game keeps its records between two runs. Made once, on the main thread, before anything saved is
/// read: it ends what the last run was killed in, and removes the litter of it.
///
/// `SavedRecord` keeps a record, `SavedBytes` a file in a form of its own, `Deed` saves several as one,
/// `OldData` takes over what older games left. All that is saved reaches the disk in the order of the
/// calls.
class LocalStorage final : public engine::Tracked {
public:
    explicit LocalStorage(const LocalStorageConfig& config = {});

    /// Returns when all is safe that has been saved, for moments after which the game may be killed. False
    /// when the disk is full.
    bool Finish() { return _io.Finish(); }

    /// The player wants all their data gone. Returns when they are.
    void RemoveUserData();
    /// Every saved record removes itself now. For whoever keeps more than that. On a full disk it is raised
    /// twice.
    engine::Event<> UserDataRemoved;

    /// For the classes that save.
    IO& Disk() { return _io; }
    /// The file's name may have folders in it but can't lead out of the directory: that throws.
    engine::Path PathOf(
        const engine::Path& directory, const std::string& fileName, const std::type_info& record);

private:
    IO _io;
};

}  // namespace core
