#pragma once

#include "engine/base/Result.h"
#include "gameplay/records/LevelData.h"

#include <cstdint>
#include <filesystem>
#include <span>

namespace tools {

/// Writes the calendar's levels as the game gets them: a pack for each month and each weekday that it can
/// begin with, 407 for an April from Sunday on, and the catalog that says which month of which year has
/// which. A pack that has changed since the last time becomes a newer edition, so a running game fetches it.
engine::Result<void> WriteDayPacks(
    std::span<const gameplay::LevelData> levels, std::int32_t version, const std::filesystem::path& folder);

}  // namespace tools
