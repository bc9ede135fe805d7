#pragma once

#include "engine/base/Result.h"
#include "gameplay/records/LevelData.h"

#include <filesystem>
#include <vector>

namespace tools {

/// The level texts of the repository. A file is named by its level's number, which is also its place in the
/// game, as in 007.txt.
///
/// Levels of the calendar are numbered by month and day, 214 for the 14th of February, and lie in a folder
/// for each month: 02/014.txt.
struct LevelFolder {
    /// What the levels are made from may lie beside them.
    static constexpr const char* PlanName = "plan.txt";

    std::filesystem::path Path;
    bool HasMonths = false;

    /// By number. The fault names the file.
    engine::Result<std::vector<gameplay::LevelData>> Read() const;
    engine::Result<void> Write(const gameplay::LevelData& level) const;
    std::filesystem::path FileOf(int level) const;
};

/// Of those that ship, the level with the most arrows.
const gameplay::LevelData& LargestLevel();

/// In the running game, as one of the main road.
void StartLevel(gameplay::LevelData level);

}  // namespace tools
