#include "tools/house/Includes.h"

#include "engine/data/Files.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace tools {

namespace {

// From the ground up. A file uses its own module and those before it; modules of one row don't know each
// other.
const std::vector<std::vector<std::string_view>> modules{
    {"engine"},
    {"core"},
    {"platform"},
    {"ui"},
    {"gameplay"},
    {"services"},
    {"banners"},
    {"awards"},
    {"events/core"},
    {"dailychallenge", "events/map", "events/postcard", "events/preparation", "tournaments"},
    {"screens"},
    {"shell"},
    {"app"},
};

// Inside the engine the same holds for its folders.
const std::vector<std::vector<std::string_view>> engineFolders{{"engine/base"},
    {"engine/data"},
    {"engine/device"},
    {"engine/run"},
    {"engine/scene"},
    {"engine/assets"},
    {"engine/layout"},
    {"engine/draw"},
    {"engine/input"},
    {"engine/text"},
    {"engine/tween"},
    {"engine/sound"},
    {"engine/net"},
    {"engine/plugins"},
    {"engine/debug"}};

int RowOf(const std::vector<std::vector<std::string_view>>& rows, std::string_view file) {
    for (std::size_t row = 0; row < rows.size(); ++row) {
        for (const std::string_view name : rows[row]) {
            if (file.starts_with(name) && file.substr(name.size()).starts_with('/'))
                return static_cast<int>(row);
        }
    }
    return -1;
}

std::string_view ModuleOf(const std::vector<std::vector<std::string_view>>& rows, std::string_view file) {
    const int row = RowOf(rows, file);
    if (row < 0) return {};
    const auto& names = rows[static_cast<std::size_t>(row)];
    return *std::find_if(names.begin(), names.end(), [&](auto name) { return file.starts_with(name); });
}

bool PointsWrong(
    const std::vector<std::vector<std::string_view>>& rows, std::string_view from, std::string_view to) {
    const int own = RowOf(rows, from), other = RowOf(rows, to);
    if (own < 0 || other < 0) return false;
    return other > own || (other == own && ModuleOf(rows, from) != ModuleOf(rows, to));
}

}  // namespace

std::vector<std::string> WrongIncludes(const std::filesystem::path& sources) {
    std::vector<std::string> faults;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
        const std::string ending = entry.path().extension().string();
        if (ending != ".h" && ending != ".cpp") continue;
        const std::string file = entry.path().lexically_relative(sources).generic_string();
        const std::string text = engine::FileStore().Read(entry.path()).ValueOr("");
        int line = 1;
        for (std::size_t at = 0; at < text.size(); ++line) {
            const std::size_t end = std::min(text.find('\n', at), text.size());
            std::string_view content = std::string_view(text).substr(at, end - at);
            at = end + 1;
            if (!content.starts_with("#include \"")) continue;
            content.remove_prefix(10);
            const std::string_view target = content.substr(0, content.find('"'));
            // The engine's own start lists all its folders.
            const bool isStart = file == "engine/Engine.cpp" || target == "engine/Engine.h";
            if (PointsWrong(modules, file, target) ||
                (!isStart && PointsWrong(engineFolders, file, target))) {
                faults.push_back(
                    "src/" + file + ":" + std::to_string(line) + ": must not use " + std::string(target));
            } else if (target.find('/') == std::string_view::npos) {
                faults.push_back("src/" + file + ":" + std::to_string(line) + ": write the path from src/");
            }
        }
    }
    std::sort(faults.begin(), faults.end());
    return faults;
}

}  // namespace tools
