#pragma once

#include "core/storage/FileChange.h"

#include <cstdint>
#include <functional>
#include <vector>

namespace core {

/// What a file of so many bytes takes of the disk, at least.
constexpr std::uint64_t RoomFor(std::uint64_t bytes) {
    constexpr std::uint64_t block = 4096;
    return (bytes + block - 1) / block * block;
}

/// Changes that are done together or not at all.
struct ChangeGroup {
    FileChanges Changes;
    std::vector<std::function<void()>> WhenSafe;  // on whatever thread has done it; not if a change failed
    bool IsWrittenDown = false;   // the disk holds the list: it can be done again after a kill
    bool WasTried = false;        // a fault has a second chance: first the list, then the changes
    bool HasFoundNoRoom = false;  // since the queue was last asked to do all

    /// What is saved several times is written once, in its last form.
    void Add(FileChange change);
    /// The later group's changes come after these.
    void Join(ChangeGroup later);
    bool SharesFilesWith(const ChangeGroup& other) const;

    bool CanBeHadAgain() const;
    std::uint64_t Room() const;  // on the disk while it is done, in bytes
    /// None of it will be done, and its owners are told.
    void Refuse(WriteFailureReason why);
    void TellFailure(const FileChange& change, WriteFailureReason why);
};

}  // namespace core
