#include "core/data/FileBinaryDataProvider.h"

#include "core/data/ApplicationUtils.h"

#include <stdexcept>

namespace core {

namespace {

engine::Path PathForDataType(FileDataType dataType) {
    switch (dataType) {
    case FileDataType::GameSave:
        return ApplicationUtils::SaveDirectory();
    case FileDataType::GameContent:
        return ApplicationUtils::GameResources();
    case FileDataType::OpsSave:
        return ApplicationUtils::OpsSaveDirectory();
    case FileDataType::OpsContent:
        return ApplicationUtils::OpsResources();
    }
    throw std::logic_error("There is no save path for type: " + std::to_string(static_cast<int>(dataType)));
}

}  // namespace

FileBinaryDataProvider::FileBinaryDataProvider(FileDataType dataType, const engine::Path& subfolder)
    : _path(PathForDataType(dataType) / subfolder) {}

std::optional<engine::Path> FileBinaryDataProvider::GetSaveKey(std::string_view key) const {
    return engine::FileStore::Inside(_path, key);
}

std::optional<std::string> FileBinaryDataProvider::GetData(std::string_view key) const {
    const auto file = GetSaveKey(key);
    if (!file) return std::nullopt;
    auto data = engine::Files().Read(*file);
    return data ? std::optional(std::move(*data)) : std::nullopt;
}

bool FileBinaryDataProvider::SaveData(std::string_view key, std::string_view data) const {
    const auto file = GetSaveKey(key);
    return file && engine::Files().Write(*file, data).Ok();
}

bool FileBinaryDataProvider::RemoveData(std::string_view key) const {
    const auto file = GetSaveKey(key);
    return file && engine::Files().Remove(*file).Ok();
}

}  // namespace core
