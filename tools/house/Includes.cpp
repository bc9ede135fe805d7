#include "tools/house/Includes.h"

#include <algorithm>
#include <fstream>
#include <string_view>

namespace tools {

namespace {

using std::string_view;

// From the ground up: a file uses its own module and those before it. Every module that isn't named here is a
// feature. Features don't know each other.
constexpr string_view Features = "features";
const std::vector<string_view> Modules{"engine",
    "core",
    "platform",
    "ui",
    "gameplay",
    "services",
    "banners",
    "awards",
    "events/core",
    Features,
    "screens",
    "gallery",
    "shell",
    "app"};

// Inside the engine the same holds for its folders.
const std::vector<string_view> EngineFolders{"engine/base",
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

/// "awards/state/Claims.h" with one folder is "awards".
string_view Folders(string_view file, int count) {
    std::size_t end = 0;
    for (; count > 0 && end != file.npos; --count) end = file.find('/', end + 1);
    return file.substr(0, end);
}

string_view ModuleOf(string_view file) {
    return Folders(file, file.starts_with("events/") ? 2 : 1);
}

auto PlaceOf(string_view module) {
    const auto place = std::ranges::find(Modules, module);
    return place != Modules.end() ? place : std::ranges::find(Modules, Features);
}

bool PointsWrong(string_view from, string_view to) {
    const string_view own = ModuleOf(from), other = ModuleOf(to);
    if (own != other) return PlaceOf(other) >= PlaceOf(own);
    if (own != "engine" || from == "engine/Engine.cpp" || to == "engine/Engine.h") return false;  // its start
    const auto folder = [](string_view file) { return std::ranges::find(EngineFolders, Folders(file, 2)); };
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
