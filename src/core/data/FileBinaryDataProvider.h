#pragma once

#include "engine/data/Files.h"

#include <optional>
#include <string>
#include <string_view>

namespace core {

enum class FileDataType { GameSave, GameContent, OpsSave, OpsContent };

/// Stores bytes by key, each in its own file. Keys may contain folders. They may come from servers, so a key
/// that leads out of the folder is ignored. For any thread, but only one at a time for each key.
class FileBinaryDataProvider {
public:
    FileBinaryDataProvider(FileDataType dataType, const engine::Path& subfolder);

    std::optional<std::string> GetData(std::string_view key) const;
    bool SaveData(std::string_view key, std::string_view data) const;
    bool RemoveData(std::string_view key) const;  // true if there was no data, too
    std::optional<engine::Path> GetSaveKey(std::string_view key) const;

private:
    engine::Path _path;
};

}  // namespace core
