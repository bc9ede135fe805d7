#pragma once

#include "gameplay/records/LevelData.h"
#include "tools/levels/Recipe.h"

#include <optional>

namespace tools {

/// Covers every dot of the recipe's shape with arrows that can all be released, and keeps the best of several
/// tries. Equal recipes give equal levels. None when no try came to a level.
///
/// A try begins with plain rows and changes them in small steps that keep the dots covered. Steps for the
/// worse are taken too, at first often, later hardly ever (simulated annealing). What is better, looks and
/// play together decide.
std::optional<gameplay::LevelData> MakeLevel(const Recipe& recipe);

}  // namespace tools
