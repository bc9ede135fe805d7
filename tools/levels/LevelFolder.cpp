#include "tools/levels/LevelFolder.h"

#include "engine/base/Format.h"
#include "engine/data/Files.h"
#include "gameplay/levels/LevelText.h"
#include "services/modes/IGameModeController.h"
#include "tools/Verbs.h"

#include <algorithm>
#include <charconv>
#include <memory>
#include <sstream>
#include <utility>

namespace tools {

namespace {

LevelFolder MonthOf(const LevelFolder& year, int month) {
    return {year.Path / engine::Format("{0:00}", month)};
}

}  // namespace

std::filesystem::path LevelFolder::FileOf(int level) const {
    if (HasMonths) return MonthOf(*this, level / 1000).FileOf(level % 1000);
    return Path / engine::Format("{0:000}.txt", level);
}

engine::Result<std::vector<gameplay::LevelData>> LevelFolder::Read() const {
    std::vector<gameplay::LevelData> levels;
    for (int month = 1; HasMonths && month <= 12; ++month) {
        auto days = MonthOf(*this, month).Read();
        if (!days) return days;
        for (gameplay::LevelData& day : *days) {
            day.Id += 1000 * month;
            levels.push_back(std::move(day));
        }
    }
    for (const std::string& name : engine::Files().List(Path, "*.txt")) {
        if (name == PlanName) continue;
        const std::filesystem::path path = Path / name;
        std::int32_t id = 0;
        std::from_chars(name.data(), name.data() + name.size(), id);
        if (id < 1 || path != FileOf(id)) {
            return engine::Fail(path.string() + ": the name isn't a level's number");
        }
        const auto text = engine::Files().Read(path);
        if (!text) return engine::Fail(text.Fault());
        auto level = gameplay::ReadLevelText(*text);
        if (!level) {
            // The rows begin below the difficulty: "a line breaks off at column 3, row 2".
            const std::string& fault = level.Fault();
            const std::size_t row = std::min(fault.find("row "), fault.size());
            int line = 0;
            if (row < fault.size()) std::from_chars(&fault[row + 4], fault.data() + fault.size(), line);
            return engine::Fail(engine::Format("{0}:{1}: {2}", path.string(), line + 1, fault));
        }
        level->Id = id;
        levels.push_back(std::move(*level));
    }
    std::sort(levels.begin(), levels.end(), [](const auto& a, const auto& b) { return a.Id < b.Id; });
    return levels;
}

engine::Result<std::vector<gameplay::LevelData>> LevelFolder::ReadInOrder() const {
    auto levels = Read();
    if (!levels) return levels;
    std::vector<std::int32_t> order;
    std::istringstream plan(engine::Files().Read(Path / PlanName).ValueOr(""));
    for (std::string row; std::getline(plan, row);) {
        std::int32_t number = 0;
        if (std::istringstream(row) >> number) order.push_back(number);
    }
    std::ranges::stable_sort(
        *levels, {}, [&](const auto& level) { return std::ranges::find(order, level.Id) - order.begin(); });
    return levels;
}

engine::Result<void> LevelFolder::Write(const gameplay::LevelData& level) const {
    return engine::Files().Write(FileOf(level.Id), ToText(level));
}

const gameplay::LevelData& LargestLevel() {
    static const gameplay::LevelData largest = [] {
        const auto levels = OrStop(LevelFolder{"assets/levels"}.Read());
        return *std::ranges::max_element(levels, {}, [](const auto& level) { return level.Arrows.size(); });
    }();
    return largest;
}

void StartLevel(gameplay::LevelData level) {
    auto game =
        std::make_shared<gameplay::CoreGameData>(std::make_shared<gameplay::LevelData>(std::move(level)));
    OrStop(services::Modes().RequestGameStart(std::move(game), true, ""));
}

}  // namespace tools
