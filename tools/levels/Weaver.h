#pragma once

#include "gameplay/records/LevelData.h"
#include "tools/levels/Recipe.h"

#include <optional>

namespace tools {

/// Covers every dot of the planned shape with arrows that can all leave, and returns the best of several
/// attempts. Equal plans give equal levels. None if no attempt has succeeded.
///
/// An attempt begins with straight rows and changes them in small steps, after which all dots are still
/// covered. Steps that make the level worse are also accepted, often at first, and hardly ever at the end
/// (simulated annealing). Looks and difficulty together decide what is better.
std::optional<gameplay::LevelData> MakeLevel(const Recipe& recipe);

}  // namespace tools
