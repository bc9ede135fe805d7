#pragma once

#include "engine/base/Result.h"
#include "engine/data/Files.h"

#include <optional>
#include <string>
#include <string_view>

namespace core {

enum class FileDataType { GameSave, GameContent, OpsSave, OpsContent };

/// One file of bytes for each key, in a folder of its own. Keys may have folders in them but may come from
/// servers: one that would lead out of the folder has no file. For any thread, one at a time for each key.
class FileBinaryDataProvider {
public:
    FileBinaryDataProvider(FileDataType dataType, const engine::Path& subfolder);

    std::optional<std::string> GetData(std::string_view key) const;
    bool SaveData(std::string_view key, std::string_view data) const;
    bool RemoveData(std::string_view key) const;  // also true when there was none
    std::optional<engine::Path> GetSaveKey(std::string_view key) const;

private:
    engine::Path _path;
};

}  // namespace core
