#include "engine/data/Files.h"
#include "engine/data/Zip.h"
#include "tools/content/ContentCheck.h"

#include <set>

namespace tools {

engine::Result<void> MakePackage(const engine::Path& folder, const engine::Path& file) {
    std::set<engine::Path> paths;  // sorted, so that equal folders give equal packages
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator at(folder, error), end; !error && at != end;
         at.increment(error)) {
        if (at->is_regular_file(error)) paths.insert(at->path());
    }
    if (paths.empty()) return engine::Fail(folder.string() + ": there is nothing to pack");
    engine::ZipWriter package;
    for (const engine::Path& path : paths) {
        const auto content = engine::Files().Read(path);
        if (!content) return engine::Fail(content.Fault());
        package.Add(path.lexically_relative(folder).generic_string(), *content);
    }
    return engine::Files().Write(file, package.Finish());
}

}  // namespace tools
