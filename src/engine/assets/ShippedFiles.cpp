#include "engine/assets/ShippedFiles.h"

#include "engine/base/Singletons.h"
#include "engine/data/Paths.h"
#include "engine/run/Tasks.h"

#include <utility>

namespace engine {

namespace {

struct FileAhead {
    std::string Name;
    std::optional<std::string> Bytes;
};

}  // namespace

std::optional<Path> ShippedFile(std::string_view name) {
    const Path& first = Paths().ShippedFirst;
    const auto path = first.empty() ? std::nullopt : FileStore::Inside(first, name);
    return path && Files().Exists(*path) ? path : FileStore::Inside(Paths().Shipped, name);
}

void ReadAhead(const std::string& name, const Tracked& owner, std::function<void()> next) {
    Tasks()
        .Run([path = ShippedFile(name).value_or(Path())] { return Files().Read(path); })
        .Then(owner, [name, next = std::move(next)](Result<std::string> bytes) {
            // A file that can't be read isn't reported here, but when the asset is loaded.
            if (bytes) Singleton<FileAhead>() = {name, std::move(*bytes)};
            next();
        });
}

std::optional<std::string> TakeReadAhead(std::string_view name) {
    FileAhead& ahead = Singleton<FileAhead>();
    return ahead.Name == name ? std::exchange(ahead.Bytes, std::nullopt) : std::nullopt;
}

}  // namespace engine
