#pragma once

#include "gameplay/records/LevelData.h"

#include <span>
#include <string>

namespace tools {

/// How the levels begin on each device, side by side, as a PNG file.
std::string DrawScreenSheet(std::span<const gameplay::LevelData> levels);

}  // namespace tools
