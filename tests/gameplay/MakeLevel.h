#pragma once

#include "gameplay/records/LevelData.h"

namespace gameplay {

/// Makes a level from the corners of its arrows: `{{1, 1, 3, 1}, {2, 2, 2, 4}}`.
inline LevelData MakeLevel(int width, int height, std::vector<std::vector<std::int32_t>> arrows) {
    LevelData level;
    level.FieldWidth = width;
    level.FieldHeight = height;
    for (auto& corners : arrows) level.Arrows.push_back({.Positions = std::move(corners)});
    return level;
}

}  // namespace gameplay
