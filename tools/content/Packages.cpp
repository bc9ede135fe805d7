#include "engine/data/Files.h"
#include "engine/data/Zip.h"
#include "engine/draw/Pixels.h"
#include "tools/content/ContentCheck.h"

#include <set>

namespace tools {

engine::Result<void> AddFile(
    engine::ZipWriter& package, const engine::Path& folder, const std::string& name) {
    const auto content = engine::Files().Read(folder / name);
    if (!content) return engine::Fail(content.Fault());
    if (!name.ends_with(".svg")) {
        package.Add(name, *content);
        return {};
    }
    const auto picture = engine::FinishSvg(*content);
    if (!picture) return engine::Fail((folder / name).string() + ": " + picture.Fault());
    package.Add(name + ".png", *picture);
    return {};
}

engine::Result<void> MakePackage(const engine::Path& folder, const engine::Path& file) {
    std::set<std::string> names;  // sorted, so that equal folders give equal packages
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator at(folder, error), end; !error && at != end;
         at.increment(error)) {
        if (at->is_regular_file(error)) names.insert(at->path().lexically_relative(folder).generic_string());
    }
    if (names.empty()) return engine::Fail(folder.string() + ": there is nothing to pack");
    engine::ZipWriter package;
    for (const std::string& name : names) {
        if (auto added = AddFile(package, folder, name); !added) return added;
    }
    return engine::Files().Write(file, package.Finish());
}

}  // namespace tools
