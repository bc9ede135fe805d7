#pragma once

#include "engine/base/Result.h"
#include "gameplay/records/LevelData.h"

#include <string>
#include <string_view>

namespace gameplay {

/// A level as the repository keeps it: the difficulty's name, then a drawing of the field.
///
///     Basic
///     ╶───▶ ▲
///     ◀───┐ │
///       ╶─┘ ╵
///
/// Every second character is a dot, from the first on; those between only carry the lines. Half a line is a
/// tail. Arrows are numbered by their tails, row by row.
std::string ToText(const LevelData& level);
/// The fault names column and row. Files from any editor are read.
engine::Result<LevelData> ReadLevelText(std::string_view text);

}  // namespace gameplay
