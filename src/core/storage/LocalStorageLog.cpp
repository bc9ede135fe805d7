#include "core/storage/LocalStorageLog.h"

#include "core/storage/Backups.h"
#include "engine/base/Format.h"

#include <algorithm>
#include <vector>

namespace core {

namespace {

constexpr int MostCopies = 11;

std::string Describe(const engine::Path& record, const std::string& name) {
    std::string text = engine::Format("\nfile: {0} - backups from early to late:", name);
    for (const engine::Path& copy : Backups::Find(record, MostCopies).Files) {
        const engine::Date written = engine::Files().Modified(copy).ValueOr(engine::Date());
        text += engine::Format("\n -- {0} - last write time: {1}",
            copy.filename().string(),
            written.Format("yyyy-MM-dd HH:mm:ss"));
    }
    return text + "\n";
}

}  // namespace

std::string FilesInfo(const engine::Path& folder) {
    std::vector<engine::Path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file()) files.push_back(entry.path());
    }
    std::ranges::sort(files);
    // Records are listed with their folders, because many features use the same name for theirs.
    const auto name = [&](const engine::Path& file) { return file.lexically_relative(folder).string(); };
    std::vector<engine::Path> records;
    std::string others;
    for (const engine::Path& file : files) {
        const std::string path = file.string();
        const std::size_t end = path.find("_back", folder.string().size());
        if (end == std::string::npos) {
            others += "\n - " + name(file) + "\n";
        } else if (records.empty() || records.back() != path.substr(0, end)) {
            records.emplace_back(path.substr(0, end));
        }
    }
    std::string text = "Captured Files: \n";
    for (const engine::Path& record : records) text += Describe(record, name(record));
    if (!others.empty()) text += "\nOther Files: \n" + others;
    return text;
}

}  // namespace core
