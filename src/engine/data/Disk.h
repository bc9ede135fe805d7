#pragma once

#include "engine/base/Date.h"
#include "engine/base/Result.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using Path = std::filesystem::path;

/// Finds, reads, moves and removes files, however much room the disk has. The game does so through `Files()`.
/// For any thread. Faults are plain texts.
class Disk {
public:
    Result<std::string> Read(const Path& path) const;
    /// A temporary name beside the path. Callers write a file there piece by piece and move it when it is
    /// complete.
    Path Unfinished(const Path& path) const;
    /// Removes the unfinished files that remained when earlier runs of the game were killed, in this folder
    /// and all below it.
    void RemoveUnfinished(const Path& folder) const;
    /// Writes the folder's list of names to the disk, so that new, moved and removed files survive a power
    /// failure.
    void SyncFolder(const Path& folder) const;
    Result<void> Append(const Path& path, std::string_view content) const;
    Result<void> Move(const Path& from, const Path& to) const;  // replaces a file that is already there
    Result<void> Remove(const Path& path) const;                // a missing file or folder is no fault
    bool Exists(const Path& path) const;
    /// The sorted names in the folder that match the pattern (`*` and `?`). A missing folder gives none.
    std::vector<std::string> List(const Path& folder, std::string_view pattern = "*") const;
    Result<std::uint64_t> Size(const Path& path) const;
    Result<Date> Modified(const Path& path) const;
    Result<Date> Created(const Path& path) const;     // fails if the file system doesn't store this time
    std::uint64_t FreeBytes(const Path& path) const;  // a very large number if it isn't known
    /// Whether a fault that these functions returned means that the disk, or the player's share of it, is
    /// full.
    static bool IsWantOfRoom(const std::string& fault);

    /// The path of a file in a folder, for a name that comes from outside the game. None if the name is
    /// absolute, contains `..` or leads out of the folder.
    static std::optional<Path> Inside(const Path& folder, std::string_view name);

protected:
    /// `temporary` becomes the file. If that fails, it is deleted.
    Result<void> TryWrite(const Path& path,
        const Path& temporary,
        std::string_view content,
        std::optional<Date> modified) const;
    static Fail<std::string> NoRoomFor(const Path& path);  // the fault of a full disk
};

}  // namespace engine
