#pragma once

#include "core/storage/DataWrapper.h"
#include "core/storage/IO.h"

#include <memory>
#include <string>
#include <vector>

namespace core {

struct LocalStorageConfig {
    /// Older copies of each file, from 0 to 10. Never raise it in an update: in a ring that has gone round,
    /// the additional names would close the gap that marks the newest copy.
    int BackupsToKeep = 2;
};

/// Files of a time when each record was a single file, to become the ring of a logical file.
struct MigrationInfo {
    std::string TargetFileName;
    engine::Path TargetDirectory;
    std::vector<engine::Path> FullPathsFromEarlyToLate;

    bool IsValid() const;
};

/// Where the game keeps its records between two runs. Made once, on the main thread.
///
///     _save = storage.CreateDataWrapper<core::LazyDataWrapper<GameSaveData>>(folder, "gamesave/default");
///     _save->Data().Moves++;
///     _save->WriteAsync();
class LocalStorage {
public:
    explicit LocalStorage(const LocalStorageConfig& config = {});

    /// The file name may contain "/" but can't lead out of the directory: that throws.
    /// The storage must outlive the wrapper.
    template <class T>
    std::unique_ptr<T> CreateDataWrapper(const std::string& directory, const std::string& fileName) {
        auto wrapper = std::make_unique<T>();
        wrapper->Initialize(_io, GetFullPath(directory, fileName, typeid(T)));
        return wrapper;
    }
    /// False when it could not be done or the ring holds copies already. Nothing is lost then.
    bool TryMigrate(const MigrationInfo& info) { return _io.TryMigrate(info); }

private:
    engine::Path GetFullPath(
        const std::string& directory, const std::string& fileName, const std::type_info& wrapper);

    IO _io;
};

}  // namespace core
