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

/// Whole files, read and written at once. May be called from any thread. Faults are plain texts.
class FileStore {
public:
    Result<std::string> Read(const Path& path) const;
    /// Makes missing folders. The file holds the old or the new content, never half of it,
    /// also when the program is killed or the power goes. `modified` is the time that the file bears from its
    /// first moment on; by default the present.
    Result<void> Write(
        const Path& path, std::string_view content, std::optional<Date> modified = std::nullopt) const;
    /// A name beside the path, of this run only, for whoever writes a file piece by piece and moves it to its
    /// place when it is whole.
    Path Unfinished(const Path& path) const;
    /// Removes what killed runs left behind of their unfinished files, in the folder and all below.
    void RemoveUnfinished(const Path& folder) const;
    /// When the power goes, names that came into the folder or left it stay so.
    void SyncFolder(const Path& folder) const;
    Result<void> Append(const Path& path, std::string_view content) const;
    Result<void> Move(const Path& from, const Path& to) const;  // replaces
    Result<void> Remove(const Path& path) const;                // a missing file or folder is no fault
    bool Exists(const Path& path) const;
    /// Names in the folder that fit the pattern (`*` and `?`), sorted. A missing folder has none.
    std::vector<std::string> List(const Path& folder, std::string_view pattern = "*") const;
    Result<std::uint64_t> Size(const Path& path) const;
    Result<Date> Modified(const Path& path) const;
    Result<Date> Created(const Path& path) const;     // a fault where the disk doesn't know
    std::uint64_t FreeBytes(const Path& path) const;  // a great many when unknown
    /// Whether a fault of these functions means that the disk is full, or the player's share of it.
    static bool IsWantOfRoom(const std::string& fault);

    /// The path of a name that comes from outside; none for absolute names, `..` and whatever leaves the
    /// folder.
    static std::optional<Path> Inside(const Path& folder, std::string_view name);
};

FileStore& Files();

}  // namespace engine
