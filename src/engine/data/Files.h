#pragma once

#include "engine/base/Date.h"
#include "engine/base/Result.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <shared_mutex>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using Path = std::filesystem::path;

/// Reads and writes whole files. For any thread. Faults are plain texts.
class FileStore {
public:
    Result<std::string> Read(const Path& path) const;
    /// Writes a file, and makes missing folders. The file always holds the old or the new content, never a
    /// part of it, even if the program is killed or the power fails. `modified` becomes the time of the
    /// file's last change, if the disk allows that; without it, that is now. On a full disk this takes
    /// room from the reserve, as much as it needs.
    Result<void> Write(
        const Path& path, std::string_view content, std::optional<Date> modified = std::nullopt) const;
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
    /// `Write` and `Append` for what the game can download or make again. They fail while the disk has no
    /// room for the reserve.
    Result<void> WriteSpare(const Path& path, std::string_view content) const;
    Result<void> AppendSpare(const Path& path, std::string_view content) const;
    /// The reserve keeps the last room on the disk for the player's own data: a folder beside the saves, with
    /// files of zeros whose room a save takes on a full disk. This function makes the files that are missing,
    /// and returns whether the reserve is complete.
    bool HasReserve() const;
    /// Makes the files of the reserve that saves have used, before other programs take the free room. Does
    /// nothing if there is no reserve yet.
    void RefillReserve() const;
    /// Turns a file that isn't needed any more into a file of the reserve, if one is missing there. Returns
    /// false if the file stays.
    bool AddToReserve(const Path& file) const;
    Result<void> Move(const Path& from, const Path& to) const;  // replaces a file that is already there
    Result<void> Remove(const Path& path) const;                // a missing file or folder is no fault
    bool Exists(const Path& path) const;
    /// The sorted names in the folder that match the pattern (`*` and `?`). A missing folder gives none.
    std::vector<std::string> List(const Path& folder, std::string_view pattern = "*") const;
    Result<std::uint64_t> Size(const Path& path) const;
    Result<Date> Modified(const Path& path) const;
    Result<Date> Created(const Path& path) const;     // fails if the file system doesn't store this time
    std::uint64_t FreeBytes(const Path& path) const;  // a very large number if it isn't known
    std::uint64_t FreeBytesForSaves() const;          // with those of the reserve
    /// Whether a fault that these functions returned means that the disk, or the player's share of it, is
    /// full.
    static bool IsWantOfRoom(const std::string& fault);

    /// The path of a file in a folder, for a name that comes from outside the game. None if the name is
    /// absolute, contains `..` or leads out of the folder.
    static std::optional<Path> Inside(const Path& folder, std::string_view name);

private:
    Result<void> TryWrite(const Path& path,
        const Path& temporary,
        std::string_view content,
        std::optional<Date> modified) const;
    bool MakeReserve() const;

    mutable std::shared_mutex _reserve;  // while a save takes the reserve's room, nothing else may
};

FileStore& Files();

}  // namespace engine
