#include "tools/levels/LevelFolder.h"

#include "engine/base/Format.h"
#include "tools/levels/LevelText.h"

#include <algorithm>
#include <charconv>
#include <fstream>
#include <iterator>
#include <stdexcept>

namespace tools {

std::string ReadText(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error("can't read " + path.string());
    return std::string(std::istreambuf_iterator<char>(file), {});
}

void WriteFile(const std::filesystem::path& path, const std::string& bytes) {
    std::ofstream file(path, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    if (!file.flush()) throw std::runtime_error("can't write " + path.string());
}

engine::Result<std::vector<gameplay::LevelData>> LevelFolder::Read() const {
    std::vector<gameplay::LevelData> levels;
    for (const auto& entry : std::filesystem::directory_iterator(Path)) {
        const auto fault = [&](const std::string& what) {
            return engine::Fail(entry.path().string() + ": " + what);
        };
        const std::string name = entry.path().stem().string();
        std::int32_t id = 0;
        const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), id);
        if (error != std::errc() || end != name.data() + name.size() || id < 1) {
            return fault("the name isn't a level's number");
        }
        auto level = ReadLevelText(ReadText(entry.path()));
        if (!level) return fault(level.Fault());
        level->Id = id;
        levels.push_back(std::move(*level));
    }
    std::sort(levels.begin(), levels.end(), [](const auto& a, const auto& b) { return a.Id < b.Id; });
    return levels;
}

void LevelFolder::Write(const gameplay::LevelData& level) const {
    WriteFile(Path / engine::Format("{0:000}.txt", level.Id), ToText(level));
}

}  // namespace tools
