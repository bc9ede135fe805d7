#include "tools/house/Includes.h"

#include <algorithm>
#include <fstream>
#include <string_view>

namespace tools {

namespace {

using std::string_view;

// The modules from the lowest to the highest. A file can use its own module and those before it. All modules
// that aren't listed here are features, which can't use each other.
constexpr string_view features = "features";
const std::vector<string_view> modules{"engine",
    "core",
    "platform",
    "ui",
    "gameplay",
    "services",
    "banners",
    "awards",
    "events/core",
    features,
    "screens",
    "gallery",
    "shell",
    "app"};

// The same order for the engine's folders.
const std::vector<string_view> engineFolders{"engine/base",
    "engine/data",
    "engine/device",
    "engine/run",
    "engine/scene",
    "engine/assets",
    "engine/layout",
    "engine/draw",
    "engine/input",
    "engine/text",
    "engine/tween",
    "engine/sound",
    "engine/net",
    "engine/plugins",
    "engine/debug"};

/// The first folders of a path: "awards/state/Claims.h" with one folder is "awards".
string_view Folders(string_view file, int count) {
    std::size_t end = 0;
    for (; count > 0 && end != file.npos; --count) end = file.find('/', end + 1);
    return file.substr(0, end);
}

string_view ModuleOf(string_view file) {
    return Folders(file, file.starts_with("events/") ? 2 : 1);
}

auto PlaceOf(string_view module) {
    const auto place = std::ranges::find(modules, module);
    return place != modules.end() ? place : std::ranges::find(modules, features);
}

bool PointsWrong(string_view from, string_view to) {
    const string_view own = ModuleOf(from), other = ModuleOf(to);
    if (own != other) return PlaceOf(other) >= PlaceOf(own);
    // The start of the line.
    if (own != "engine" || from == "engine/Engine.cpp" || to == "engine/Engine.h") return false;
    const auto folder = [](string_view file) { return std::ranges::find(engineFolders, Folders(file, 2)); };
    return folder(to) > folder(from);
}

}  // namespace

std::vector<std::string> WrongIncludes(const std::filesystem::path& sources) {
    std::vector<std::string> faults;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
        const std::string ending = entry.path().extension().string();
        if (ending != ".h" && ending != ".cpp") continue;
        const std::string file = entry.path().lexically_relative(sources).generic_string();
        std::ifstream lines(entry.path());
        std::string line;
        for (int number = 1; std::getline(lines, line); ++number) {
            constexpr string_view include = "#include \"";
            if (!line.starts_with(include)) continue;
            const std::string target =
                line.substr(include.size(), line.find('"', include.size()) - include.size());
            const bool hasPath = target.find('/') != target.npos;
            if (hasPath && !PointsWrong(file, target)) continue;
            faults.push_back("src/" + file + ":" + std::to_string(number) +
                             (hasPath ? ": must not use " + target : ": write the path from src/"));
        }
    }
    std::ranges::sort(faults);
    return faults;
}

}  // namespace tools
