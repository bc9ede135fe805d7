#pragma once

#include "gameplay/records/LevelData.h"
#include "tools/levels/Recipe.h"

#include <span>
#include <string>
#include <vector>

namespace tools {

struct LevelFault {
    int Level = 0;  // 0: the levels as a whole
    std::string Text;
};

/// Why a level can't be played.
std::vector<std::string> CheckRecord(const gameplay::LevelData& level);
/// What is wrong with a level by itself: it can't be played, isn't fair, or carries the wrong difficulty.
std::vector<std::string> CheckLevel(const gameplay::LevelData& level);

/// What is wrong with any levels: each by itself, against its row of the plan, and for a twin among the
/// others. One without a row covers its whole field, or may have gaps.
std::vector<LevelFault> CheckEach(
    std::span<const gameplay::LevelData> levels, std::span<const Recipe> plan, bool mayHaveGaps = true);
/// What is wrong with the levels that ship, in the order of play: each by itself, each against its row of the
/// plan, and all of them together.
std::vector<LevelFault> CheckLevels(
    std::span<const gameplay::LevelData> levels, std::span<const Recipe> plan);
/// The same for the calendar, whose weeks rise from Monday to Sunday.
std::vector<LevelFault> CheckDays(std::span<const gameplay::LevelData> levels, std::span<const Recipe> plan);

}  // namespace tools
