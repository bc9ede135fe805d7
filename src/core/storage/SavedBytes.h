#pragma once

#include "core/storage/LocalStorage.h"

#include <functional>
#include <string>

namespace core {

/// A saved file in a form of its own, for what was never a record. It has no older copies. Like a record it
/// takes part in deeds and goes with the player's data.
class SavedBytes final : public engine::Tracked {
public:
    /// `failed` hears why a write could not be done, in a later frame.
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
