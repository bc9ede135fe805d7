#include "engine/data/Paths.h"

#include "engine/base/Services.h"

#include <cstdlib>

namespace engine {

namespace {

constexpr const char* AppFolder = "fletchwork";

Path UserData() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return data;
    if (const char* home = std::getenv("HOME"); home && *home) return Path(home) / ".local" / "share";
    return std::filesystem::temp_directory_path();
}

// `assets` beside the program or in a folder above it: installed, or in the build folder of a checkout.
Path FindAssets() {
    std::error_code error;
    Path folder = std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
    while (!folder.empty()) {
        if (std::filesystem::is_directory(folder / "assets", error)) return folder / "assets";
        if (folder == folder.parent_path()) break;
        folder = folder.parent_path();
    }
    return "assets";
}

}  // namespace

PathBook& Paths() {
    return Service<PathBook>();
}

void PathBook::MakeDataFolder() const {
    const Path folder = Persistent.parent_path();
    std::error_code ignored;  // whoever saves there says soon enough that it can't be done
    const bool isNew = std::filesystem::create_directories(folder, ignored);
    // One of somebody's choice may hold other things, too.
    const bool isOurs = isNew || folder == UserData() / AppFolder;
    if (isOurs) std::filesystem::permissions(folder, std::filesystem::perms::owner_all, ignored);
}

PathBook::PathBook() : Persistent(UserData() / AppFolder / "files"), Shipped(FindAssets()) {}

}  // namespace engine
