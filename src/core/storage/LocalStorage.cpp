#include "core/storage/LocalStorage.h"

#include "core/data/ApplicationUtils.h"
#include "core/serializer/RecordReader.h"
#include "core/storage/Deed.h"
#include "engine/base/ClassName.h"
#include "engine/data/Paths.h"
#include "engine/run/Tasks.h"

#include <stdexcept>

namespace core {

namespace {

constexpr int MaxBackupsToKeep = 10;

int SaveFilesCount(const LocalStorageConfig& config) {
    const bool isSound = config.BackupsToKeep >= 0 && config.BackupsToKeep <= MaxBackupsToKeep;
    return 1 + (isSound ? config.BackupsToKeep : LocalStorageConfig().BackupsToKeep);
}

}  // namespace

LocalStorage::LocalStorage(const LocalStorageConfig& config)
    : _io(SaveFilesCount(config), engine::Guard(*this, [this] { OutOfDiskSpace.Raise(); })) {
    engine::Tasks().Run(
        [all = engine::Paths().Persistent.parent_path()] { engine::Files().RemoveUnfinished(all); });
}

void LocalStorage::RemoveUserData() {
    const auto removeAll = [this] {
        // Some records aren't open, such as those of events that have ended.
        _io.Change({FileChange::Kind::Remove, ApplicationUtils::OpsSaveDirectory(), {}});
        UserDataRemoved.Raise();
    };
    bool areGone = false;
    {
        const Deed all(*this);
        _io.WhenSafe([&] { areGone = true; });
        removeAll();
    }
    Finish();
    if (areGone) return;
    // There is no space for the deed's list, or a file can't be deleted. So the files are deleted one by one,
    // without a list.
    _io.GiveUp();
    removeAll();
    Finish();
}

engine::Path LocalStorage::PathOf(
    const engine::Path& directory, const std::string& fileName, const std::type_info& record) {
    std::string fault;
    if (directory.empty() || fileName.empty()) {
        fault = "directory or file name is null or empty. Dir: " + directory.string() + ", file: " + fileName;
    } else if (const auto path = engine::FileStore::Inside(directory, fileName)) {
        return *path;
    } else {
        fault = "the file name leads out of its directory: " + fileName;
    }
    _io.Analytic().SendIncorrectPathOnDataWrapperCreation(
        directory.string(), fileName, engine::ShortName(record), fault);
    throw std::invalid_argument(fault);
}

}  // namespace core
