#include "core/storage/LocalStorage.h"

#include <stdexcept>

namespace core {

namespace {

constexpr int MaxBackupsToKeep = 10;

int SaveFilesCount(const LocalStorageConfig& config) {
    const bool isSound = config.BackupsToKeep >= 0 && config.BackupsToKeep <= MaxBackupsToKeep;
    return 1 + (isSound ? config.BackupsToKeep : LocalStorageConfig().BackupsToKeep);
}

}  // namespace

bool MigrationInfo::IsValid() const {
    return !TargetFileName.empty() && TargetDirectory.is_absolute() && !FullPathsFromEarlyToLate.empty();
}

LocalStorage::LocalStorage(const LocalStorageConfig& config) : _io(SaveFilesCount(config)) {}

engine::Path LocalStorage::GetFullPath(
    const std::string& directory, const std::string& fileName, const std::type_info& wrapper) {
    std::string fault;
    if (directory.empty() || fileName.empty()) {
        fault = "directory or file name is null or empty. Dir: " + directory + ", file: " + fileName;
    } else if (const auto path = engine::FileStore::Inside(directory, fileName)) {
        return *path;
    } else {
        fault = "the file name leads out of its directory: " + fileName;
    }
    _io.Analytic().SendIncorrectPathOnDataWrapperCreation(directory, fileName, ShortName(wrapper), fault);
    throw std::invalid_argument(fault);
}

}  // namespace core
