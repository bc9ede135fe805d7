#pragma once

#include "engine/data/Files.h"

#include <vector>

namespace core {

/// Sorts the indices of a ring of copies by age, the oldest first. If the ring has started again at 0, there
/// is a gap between the indices: those before the gap are the newest ones.
std::vector<int> SortByAge(std::vector<int> indices);

/// The number in the file name of the next copy.
int NextWriteIndex(const std::vector<int>& byAge, int saveFilesCount);

/// The copies of a saved file on the disk. A file `P` doesn't exist itself, only its copies `P_back00`,
/// `P_back01` and so on. There is one name more than there are copies. So a new copy can be written
/// completely before the oldest one is deleted.
struct Backups {
    std::vector<engine::Path> Files;    // the oldest first; not more than should be kept
    std::vector<engine::Path> Surplus;  // older copies that should have been deleted
    // Files that are named like copies, but without a number at the end. They are never read, and are deleted
    // only together with all copies.
    std::vector<engine::Path> Misnamed;
    engine::Path Next;      // the file for the next copy
    engine::Path Outdated;  // the copy to delete once the next one is written; empty: none

    static engine::Path PathOf(const engine::Path& file, int index);
    /// Finds the copies of a saved file. Throws if the folder can't be read: if there seemed to be no copies,
    /// a new record would replace the player's.
    static Backups Find(const engine::Path& file, int saveFilesCount);
};

}  // namespace core
