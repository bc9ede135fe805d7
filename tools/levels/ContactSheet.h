#pragma once

#include "gameplay/records/LevelData.h"

#include <span>
#include <string>

namespace tools {

/// Draws all levels side by side into a PNG file, each with its number and difficulty.
std::string DrawContactSheet(std::span<const gameplay::LevelData> levels);

}  // namespace tools
