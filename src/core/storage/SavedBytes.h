#pragma once

#include "core/storage/LocalStorage.h"

#include <functional>
#include <string>

namespace core {

/// A saved file that isn't a record. It has no older copies. Like a record, it takes part in deeds and is
/// deleted with the player's data.
class SavedBytes final : public engine::Tracked {
public:
    /// `failed` is called in a later frame if a write fails.
    SavedBytes(LocalStorage& storage,
        const engine::Path& folder,
        const std::string& file,
        std::function<void(WriteFailureReason)> failed);

    bool IsOnDisk() const { return _storage.Disk().HasPlain(_file); }
    engine::Result<std::string> Read() const { return _storage.Disk().ReadPlain(_file); }
    void SaveLater(std::string bytes);
    const engine::Path& File() const { return _file; }

private:
    LocalStorage& _storage;
    engine::Path _file;
    std::function<void(WriteFailureReason)> _failed;
};

}  // namespace core
