#pragma once

#include "engine/base/Result.h"
#include "gameplay/records/LevelData.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace tools {

/// A version such as 1.2.3 as level files hold it: 10203. A newer file takes the place of an older one.
engine::Result<std::int32_t> ReadVersion(std::string_view text);

/// The file that tells the game in which order to play: the version, then the levels' numbers.
engine::Result<std::string> WriteLevelOrder(
    std::span<const gameplay::LevelData> levels, std::string_view version);

}  // namespace tools
