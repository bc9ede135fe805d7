#pragma once

#include "engine/base/Result.h"
#include "gameplay/records/LevelData.h"

#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>

namespace tools {

struct LevelFolder;

// The game reads its levels from two files: the pack and the order of play. Both begin with a version. A game
// uses a file from a server if it is newer than its own.

/// The version as a number: 10203 is 1.2.3.
engine::Result<std::int32_t> ReadVersion(std::string_view text);

/// Packs all levels by their numbers, with a checksum at the end.
engine::Result<std::string> WriteLevelPack(std::span<const gameplay::LevelData> levels, std::int32_t version);
std::string WriteLevelOrder(std::span<const gameplay::LevelData> levels, std::int32_t version);

/// Writes the pack of all levels in a folder: for the calendar's levels a folder of packs, otherwise a file.
/// Throws if a level can't be read.
void MakePack(const LevelFolder& folder, const std::filesystem::path& to);
void MakeOrder(const LevelFolder& folder, const std::filesystem::path& to);

}  // namespace tools
