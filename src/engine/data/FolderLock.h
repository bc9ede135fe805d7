#pragma once

#include "engine/data/Files.h"

namespace engine {

/// Keeps a second game out of a data folder, because both would save the same player. The system removes the
/// lock when the game ends, even if it crashes.
class FolderLock {
public:
    FolderLock() = default;
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    /// Locks the folder. Returns false if another game uses it.
    bool Take(const Path& folder);

private:
    int _file = -1;
};

}  // namespace engine
