#pragma once

#include "engine/data/Files.h"

namespace engine {

/// Keeps a second game out of a data folder: both would save the same player. The system lifts it when the
/// game ends, however it ends.
class FolderLock {
public:
    FolderLock() = default;
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    /// False when another game has it.
    bool Take(const Path& folder);

private:
    int _file = -1;
};

}  // namespace engine
