#pragma once

#include "gameplay/records/LevelData.h"

#include <span>
#include <string>

namespace tools {

/// Draws how the levels begin on each device, side by side, into a PNG file.
std::string DrawScreenSheet(std::span<const gameplay::LevelData> levels);

}  // namespace tools
