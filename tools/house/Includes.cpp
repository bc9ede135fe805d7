#include "tools/house/Includes.h"

#include <algorithm>
#include <vector>

namespace tools {

namespace {

using std::string_view;

// The modules from the lowest to the highest. A file can use its own module and those before it. All modules
// that aren't listed here are features, which can't use each other.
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

// The engine's folders, also from the lowest to the highest.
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
    const auto place = std::ranges::find(Modules, module);
    return place != Modules.end() ? place : std::ranges::find(Modules, Features);
}

bool PointsWrong(string_view from, string_view to) {
    const string_view own = ModuleOf(from), other = ModuleOf(to);
    if (own != other) return PlaceOf(other) >= PlaceOf(own);
    // The engine's start may use all of its folders.
    if (own != "engine" || from == "engine/Engine.cpp" || to == "engine/Engine.h") return false;
    const auto folder = [](string_view file) { return std::ranges::find(EngineFolders, Folders(file, 2)); };
    return folder(to) > folder(from);
}

}  // namespace

std::string FaultOfInclude(string_view file, string_view line) {
    constexpr string_view include = "#include \"";
    if (!line.starts_with(include)) return "";
    const string_view target = line.substr(include.size(), line.find('"', include.size()) - include.size());
    if (target.find('/') == target.npos) return "write the path from src/";
    return PointsWrong(file, target) ? "must not use " + std::string(target) : "";
}

}  // namespace tools
