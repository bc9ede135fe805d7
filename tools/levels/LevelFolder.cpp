#include "tools/levels/LevelFolder.h"

#include "engine/base/Date.h"
#include "engine/base/Format.h"
#include "engine/data/Files.h"
#include "engine/data/ValueText.h"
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

/// Whether a month has a day for the level with this number: 14 is a date, and 305 the third Friday.
bool IsDay(int month, int level) {
    constexpr int leapYear = 2024, weeks = 5, weekdays = 7;
    const int week = level / 100, day = level % 100;
    return day > 0 && week <= weeks &&
           day <= (week > 0 ? weekdays : engine::Date::DaysInMonth(leapYear, month));
}

}  // namespace

std::filesystem::path LevelFolder::FileOf(int level) const {
    if (HasMonths) return MonthOf(*this, level / 1000).FileOf(level % 1000);
    return Path / engine::Format("{0:000}.txt", level);
}

std::string LevelFolder::Tell(int level, const std::string& fault) const {
    // Row 1 of a level's drawing is line 2 of its file, below the difficulty.
    constexpr std::string_view before = ", row ";
    const std::size_t at = fault.find(before);
    int row = 0;
    if (at != fault.npos) {
        std::from_chars(fault.data() + at + before.size(), fault.data() + fault.size(), row);
    }
    return engine::Format("{0}:{1}: {2}", FileOf(level).string(), row + 1, fault);
}

engine::Result<std::vector<gameplay::LevelData>> LevelFolder::Read() const {
    std::vector<gameplay::LevelData> levels;
    std::vector<std::string> faults;
    for (int month = 1; HasMonths && month <= 12; ++month) {
        auto days = MonthOf(*this, month).Read();
        if (!days) {
            faults.push_back(days.Fault());
            continue;
        }
        for (gameplay::LevelData& day : *days) {
            if (!IsDay(month, day.Id))
                faults.push_back(FileOf(1000 * month + day.Id).string() +
                                 ": no such day: 014 is the 14th, 305 the third Friday");
            day.Id += 1000 * month;
            levels.push_back(std::move(day));
        }
    }
    for (const std::string& name : HasMonths ? engine::Files().List(Path) : std::vector<std::string>()) {
        int month = 0;
        std::from_chars(name.data(), name.data() + name.size(), month);
        const bool isMonth = month >= 1 && month <= 12 && Path / name == MonthOf(*this, month).Path;
        if (std::filesystem::is_directory(Path / name) && !isMonth)
            faults.push_back((Path / name).string() + ": the months' folders are 01 to 12");
    }
    for (const std::string& name : engine::Files().List(Path, "*.txt")) {
        if (name == PlanName) continue;
        std::int32_t id = 0;
        std::from_chars(name.data(), name.data() + name.size(), id);
        if (id < 1 || Path / name != FileOf(id)) {
            faults.push_back((Path / name).string() + ": levels are named by their numbers, as 007.txt is");
            continue;
        }
        const auto text = engine::Files().Read(Path / name);
        auto level = text ? gameplay::ReadLevelText(*text) : engine::Fail(text.Fault());
        if (!level) {
            faults.push_back(Tell(id, level.Fault()));
            continue;
        }
        level->Id = id;
        levels.push_back(std::move(*level));
    }
    if (!faults.empty()) return engine::Fail(engine::Join(faults, "\n"));
    std::ranges::sort(levels, [](const auto& a, const auto& b) { return a.Id < b.Id; });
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
