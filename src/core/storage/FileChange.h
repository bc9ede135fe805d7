#pragma once

#include "core/storage/Failures.h"
#include "engine/data/Files.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// One change of a saved file.
struct FileChange {
    enum class Kind : std::uint8_t {  // these numbers are written to the disk
        AddCopy = 0,                  // adds the newest copy to a ring
        Replace = 1,                  // writes a single file
        RemoveCopies = 2,             // deletes all copies of a ring
        Remove = 3,                   // deletes a file or a whole folder
    };
    Kind What = Kind::AddCopy;
    engine::Path File;
    std::string Bytes;
    std::function<void(WriteFailureReason)> Failed = nullptr;  // called on any thread

    bool Writes() const { return What == Kind::AddCopy || What == Kind::Replace; }
    bool IsOfRing() const { return What == Kind::AddCopy || What == Kind::RemoveCopies; }
    /// Whether this is a change of the given file. `isRing` says whether a ring of copies or a single file is
    /// meant, because both may have the same name.
    bool Concerns(const engine::Path& file, bool isRing) const;
    /// Whether this writes a file that could be downloaded again.
    bool CanBeHadAgain() const;
};
using FileChanges = std::vector<FileChange>;

/// Converts changes to the content of a file. Paths begin at the app's folder, because the system may move
/// this folder between two starts.
std::string WriteChanges(const FileChanges& changes);
/// Reads changes that `WriteChanges` has written. None if the bytes are damaged, or if a path leads out of
/// the app's folder.
std::optional<FileChanges> ReadChanges(std::string_view bytes);

}  // namespace core
