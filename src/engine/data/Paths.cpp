#include "engine/data/Paths.h"

#include "engine/base/Singletons.h"

#include <cstdlib>

namespace engine {

namespace {

constexpr const char* AppFolder = "fletchwork";

/// The app's folder for one kind of files. It lies in the folder that the environment variable names, or else
/// in the usual one.
Path UserFolder(const char* variable, const char* usual) {
    if (const char* named = std::getenv(variable); named && *named) return Path(named) / AppFolder;
    if (const char* home = std::getenv("HOME"); home && *home) return Path(home) / usual / AppFolder;
    return std::filesystem::temp_directory_path() / AppFolder;
}

Path DataFolder() {
    return UserFolder("XDG_DATA_HOME", ".local/share");
}

// Finds the folder `assets`, beside the program or in a folder above it. This works for an installed game and
// for a build folder.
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
    return Singleton<PathBook>();
}

PathBook::PathBook()
    : Persistent(DataFolder() / "files"), Cache(UserFolder("XDG_CACHE_HOME", ".cache")),
      Shipped(FindAssets()) {}

void PathBook::UseData(const Path& folder) {
    const Path whole = std::filesystem::absolute(folder);
    Persistent = whole / "files";
    Cache = whole / "cache";
}

void PathBook::MakeDataFolder() const {
    const Path folder = Persistent.parent_path();
    std::error_code ignored;  // if the folder can't be made, saving reports it later
    const bool isNew = std::filesystem::create_directories(folder, ignored);
    // A folder that somebody else made may hold other files, so its permissions aren't changed.
    const bool isOurs = isNew || folder == DataFolder();
    if (isOurs) std::filesystem::permissions(folder, std::filesystem::perms::owner_all, ignored);
}

}  // namespace engine
