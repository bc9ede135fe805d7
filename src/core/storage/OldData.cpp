#include "core/storage/OldData.h"

#include <utility>

namespace core {

bool MigrationInfo::IsValid() const {
    return !TargetFileName.empty() && TargetDirectory.is_absolute() && !FullPathsFromEarlyToLate.empty();
}

OldData::~OldData() {
    if (_taken.empty()) return;
    _deed.WhenSafe(_storage, [taken = std::move(_taken)] {
        for (const auto& [values, key] : taken) values->Delete(key);
        taken.front().Values->ForceSave();
    });
}

void OldData::MigrateInPlace(const engine::Path& folder, const std::string& file) {
    if (engine::Files().Exists(folder / file)) (void)TryMigrate({file, folder, {folder / file}});
}

std::optional<std::string> OldData::File(const engine::Path& file) {
    auto bytes = engine::Files().Read(file);
    if (!bytes) return std::nullopt;
    _storage.Disk().WhenSafe([file] { (void)engine::Files().Remove(file); });
    return std::move(*bytes);
}

}  // namespace core
