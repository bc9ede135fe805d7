#pragma once

#include "gameplay/records/LevelData.h"

#include <span>
#include <string>

namespace tools {

/// All levels side by side, each with its number and difficulty, as a PNG file.
std::string DrawContactSheet(std::span<const gameplay::LevelData> levels);

}  // namespace tools
