#pragma once

#include "engine/data/Disk.h"

#include <shared_mutex>

namespace engine {

/// The game's files: `Disk` finds and reads them, this class writes them. Its reserve keeps the last room on
/// the disk for the player's own data: a folder beside the saves, with files of zeros whose room a save takes
/// on a full disk.
class FileStore : public Disk {
public:
    /// Writes a file, and makes missing folders. The file always holds the old or the new content, never a
    /// part of it, even if the program is killed or the power fails. `modified` becomes the time of the
    /// file's last change, if the disk allows that; without it, that is now. On a full disk this takes
    /// room from the reserve, as much as it needs.
    Result<void> Write(
        const Path& path, std::string_view content, std::optional<Date> modified = std::nullopt) const;
    /// `Write` and `Append` for what the game can download or make again. They fail while the disk has no
    /// room for the reserve.
    Result<void> WriteSpare(const Path& path, std::string_view content) const;
    Result<void> AppendSpare(const Path& path, std::string_view content) const;
    /// Makes the files of the reserve that are missing, and returns whether it is complete.
    bool HasReserve() const;
    /// Makes the files of the reserve that saves have used, before other programs take the free room. Does
    /// nothing if there is no reserve yet.
    void RefillReserve() const;
    /// Turns a file that isn't needed any more into a file of the reserve, if one is missing there. Returns
    /// false if the file stays.
    bool AddToReserve(const Path& file) const;
    std::uint64_t FreeBytesForSaves() const;  // with those of the reserve

private:
    bool MakeReserve() const;

    mutable std::shared_mutex _reserve;  // while a save takes the reserve's room, nothing else may
};

FileStore& Files();

}  // namespace engine
