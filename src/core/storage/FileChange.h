#pragma once

#include "core/storage/Failures.h"
#include "engine/data/Files.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// One thing to be done to what is saved.
struct FileChange {
    enum class Kind : std::uint8_t {  // the numbers lie on the disk for a moment
        AddCopy = 0,                  // the newest of a ring
        Replace = 1,                  // a single file
        RemoveCopies = 2,             // a whole ring
        Remove = 3,                   // a file, or a folder with all that is in it
    };
    Kind What = Kind::AddCopy;
    engine::Path File;
    std::string Bytes;
    std::function<void(WriteFailureReason)> Failed = nullptr;  // on whatever thread does it

    bool Writes() const { return What == Kind::AddCopy || What == Kind::Replace; }
    bool IsOfRing() const { return What == Kind::AddCopy || What == Kind::RemoveCopies; }
    /// Whether the file is another one afterwards. A single file and a ring may share a name.
    bool Concerns(const engine::Path& file, bool isRing) const;
    /// It writes a file that the next start would download again.
    bool CanBeHadAgain() const;
};
using FileChanges = std::vector<FileChange>;

/// Several changes as the bytes of one file. It names them from the app's folder on, since a device may move
/// that folder between two starts.
std::string WriteChanges(const FileChanges& changes);
/// None when the bytes are no such file or a name leads out of the app's folder.
std::optional<FileChanges> ReadChanges(std::string_view bytes);

}  // namespace core
