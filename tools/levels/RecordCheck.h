#pragma once

#include "gameplay/records/LevelData.h"

#include <string>
#include <vector>

namespace tools {

/// The reasons why a level can't be played.
std::vector<std::string> CheckRecord(const gameplay::LevelData& level);

}  // namespace tools
