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
/// Every second character is a dot, from the first on; the characters between only continue the lines. Half a
/// line is a tail. Arrows are numbered in the order of their tails, row by row.
std::string ToText(const LevelData& level);
/// Reads such a text, from any editor. If it has a fault, the message names column and row.
engine::Result<LevelData> ReadLevelText(std::string_view text);

}  // namespace gameplay
