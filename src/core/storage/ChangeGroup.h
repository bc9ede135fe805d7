#pragma once

#include "core/storage/FileChange.h"

#include <cstdint>
#include <functional>
#include <vector>

namespace core {

/// The space on the disk for a file of this size, in whole blocks.
constexpr std::uint64_t RoomFor(std::uint64_t bytes) {
    constexpr std::uint64_t block = 4096;
    return (bytes + block - 1) / block * block;
}

/// Changes of files that belong together: if the game is killed, all of them are done or none.
struct ChangeGroup {
    FileChanges Changes;
    // Functions to call when all changes are on the disk, on any thread. If a change failed, they aren't
    // called.
    std::vector<std::function<void()>> WhenSafe;
    bool IsWrittenDown = false;    // the list of changes is on the disk, so the next start can finish them
    std::size_t Tried = 0;         // number of changes tried with enough room; what fails again is given up
    bool IsOfEarlierRun = false;   // its files may be on the disk already
    bool HasFoundNoRoom = false;   // the last attempt found not enough space on the disk for this group
    bool HasToldOfNoRoom = false;  // the game knows that this group waits for space

    /// Adds a change. If the same file is already to be written, only the later content is kept.
    void Add(FileChange change);
    /// Adds the changes of a later group after the changes of this group.
    void Join(ChangeGroup later);
    bool SharesFilesWith(const ChangeGroup& other) const;

    bool CanBeHadAgain() const;
    std::uint64_t Room() const;  // the space on the disk that the group needs, in bytes
    /// Drops all changes and tells their owners.
    void Refuse(WriteFailureReason why);
    void TellFailure(const FileChange& change, WriteFailureReason why);
};

}  // namespace core
