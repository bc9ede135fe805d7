#pragma once

#include "engine/data/Files.h"

#include <vector>

namespace core {

/// Indices of a ring of backups in the order in which they were written, the oldest first.
/// A gap marks where the ring has gone round: the run that begins at the smallest index is the newest part.
std::vector<int> SortByAge(std::vector<int> indices);

/// The index that the next write takes.
int NextWriteIndex(const std::vector<int>& byAge, int saveFilesCount);

/// What the disk holds of one logical file. The file `P` itself never exists: its copies are `P_back00`,
/// `P_back01` and so on. There is one name more than copies are kept, so that a write has a name of its own
/// and the oldest copy goes only after the new one is complete.
struct Backups {
    std::vector<engine::Path> Files;     // the oldest first, as many as are kept at most
    std::vector<engine::Path> Surplus;   // older ones that should have gone
    std::vector<engine::Path> Misnamed;  // two other characters in place of the index: not ours to touch
    engine::Path Next;                   // the name for the next write

    static engine::Path PathOf(const engine::Path& file, int index);
    /// Throws when the folder can't be read. That isn't the same as an empty ring: a fresh record
    /// would take the place of the player's.
    static Backups Find(const engine::Path& file, int saveFilesCount);
};

}  // namespace core
