#pragma once

#include "gameplay/records/LevelData.h"
#include "tools/levels/Recipe.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace tools {

struct LevelFault {
    int Level = 0;  // 0: the fault is about the levels as a whole
    std::string Text;
};

/// The faults of a single level: it can't be played, isn't fair, or has the wrong difficulty.
std::vector<std::string> CheckLevel(const gameplay::LevelData& level);

/// The faults of any group of levels: of each level itself, of its row in the plan, and of two levels that
/// are alike. Levels without a row may have gaps. If `mayHaveGaps` is false, the first levels must cover
/// their whole field.
std::vector<LevelFault> CheckEach(
    std::span<const gameplay::LevelData> levels, std::span<const Recipe> plan, bool mayHaveGaps = true);
/// The faults of the levels that ship, in the order of play: of each level, of its row in the plan, and of
/// all together.
std::vector<LevelFault> CheckLevels(
    std::span<const gameplay::LevelData> levels, std::span<const Recipe> plan);
/// The faults of the calendar's levels, which must become harder from Monday to Sunday.
std::vector<LevelFault> CheckDays(std::span<const gameplay::LevelData> levels, std::span<const Recipe> plan);

/// The faults of a level pack and of each level in it.
std::vector<std::string> CheckLevelPack(std::string_view pack);

}  // namespace tools
