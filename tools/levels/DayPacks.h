#pragma once

#include "engine/base/Result.h"
#include "gameplay/records/LevelData.h"

#include <cstdint>
#include <filesystem>
#include <span>

namespace tools {

/// Writes the calendar's levels in the form that the game reads: a pack for each month and each weekday with
/// which it can begin, and a catalog that says which month of which year uses which pack. 407 is an April
/// that begins on a Sunday. A pack that has changed gets a higher edition, so a running game downloads it.
engine::Result<void> WriteDayPacks(
    std::span<const gameplay::LevelData> levels, std::int32_t version, const std::filesystem::path& folder);

}  // namespace tools
