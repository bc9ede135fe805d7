#pragma once

#include "engine/base/Result.h"
#include "gameplay/records/LevelData.h"

#include <filesystem>
#include <vector>

namespace tools {

/// The level texts of the repository. A file is named by its level's number, which is also its place in the
/// game, as in 007.txt.
///
/// Levels of the calendar lie in a folder for each month and are numbered by month, week and weekday, or
/// date: 4207, the second Sunday of April, is 04/207.txt, and 4001, the first of April, 04/001.txt.
struct LevelFolder {
    /// What the levels are made from may lie beside them.
    static constexpr const char* PlanName = "plan.txt";

    std::filesystem::path Path;
    bool HasMonths = false;

    /// By number. The fault names each file that can't be read.
    engine::Result<std::vector<gameplay::LevelData>> Read() const;
    /// As an event's are played: in the order of the plan's rows, so that new levels can come between those
    /// whose numbers games have stored. Levels without a row come last.
    engine::Result<std::vector<gameplay::LevelData>> ReadInOrder() const;
    engine::Result<void> Write(const gameplay::LevelData& level) const;
    std::filesystem::path FileOf(int level) const;
    /// With its file and line: "levels/007.txt:3: a line breaks off at column 4, row 2".
    std::string Tell(int level, const std::string& fault) const;
};

/// Of those that ship, the level with the most arrows.
const gameplay::LevelData& LargestLevel();

/// In the running game, as one of the main road.
void StartLevel(gameplay::LevelData level);

}  // namespace tools
