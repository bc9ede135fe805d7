#pragma once

#include "engine/base/Result.h"
#include "gameplay/records/LevelData.h"

#include <filesystem>
#include <vector>

namespace tools {

/// The folders with level texts. A file has the level's number as its name, as in 007.txt. The number is also
/// the level's place in the game.
///
/// The calendar's levels have a folder for each month. Their numbers are made of month, week and weekday, or
/// of the date: 4207, the second Sunday of April, is 04/207.txt, and 4001, the first of April, is 04/001.txt.
struct LevelFolder {
    /// The name of the plan for the levels, if the folder has one.
    static constexpr const char* PlanName = "plan.txt";

    std::filesystem::path Path;
    bool HasMonths = false;

    /// All levels by number. The fault names each file that can't be read.
    engine::Result<std::vector<gameplay::LevelData>> Read() const;
    /// The levels in the order in which an event plays them: that of the rows in the plan. So new levels can
    /// come between others whose numbers games have stored. Levels without a row come last.
    engine::Result<std::vector<gameplay::LevelData>> ReadInOrder() const;
    engine::Result<void> Write(const gameplay::LevelData& level) const;
    std::filesystem::path FileOf(int level) const;
    /// A fault of a level with its file and line: "levels/007.txt:3: a line breaks off at column 4, row 2".
    std::string Tell(int level, const std::string& fault) const;
};

/// The level with the most arrows, of those that ship.
const gameplay::LevelData& LargestLevel();

/// Starts the level in the running game, as one of the main sequence.
void StartLevel(gameplay::LevelData level);

}  // namespace tools
