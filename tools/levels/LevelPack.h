#pragma once

#include "engine/base/Result.h"
#include "gameplay/records/LevelData.h"

#include <span>
#include <string>
#include <string_view>

namespace tools {

/// The file that the game takes its levels from: the version, a package with each level under its number, and
/// a checksum.
engine::Result<std::string> WriteLevelPack(
    std::span<const gameplay::LevelData> levels, std::string_view version);

}  // namespace tools
