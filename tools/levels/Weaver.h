#pragma once

#include "gameplay/records/LevelData.h"
#include "tools/levels/Recipe.h"

#include <optional>

namespace tools {

/// A finished level and how much there is to find fault with in its lines.
struct Woven {
    gameplay::LevelData Level;
    double Blemishes = 0;
};

/// Covers every dot of the recipe's shape with arrows that can all be released.
///
/// It starts from plain rows and changes them in small steps, each of which keeps the dots covered. Steps
/// that make the level worse are taken too, at first often, later hardly ever (simulated annealing). None
/// when no level was met on the way.
std::optional<Woven> Weave(const Recipe& recipe, std::uint64_t seed);

/// The best of several tries.
std::optional<gameplay::LevelData> MakeLevel(const Recipe& recipe);

}  // namespace tools
