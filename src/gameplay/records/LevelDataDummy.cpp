#include "gameplay/records/LevelDataDummy.h"

namespace gameplay {

LevelDataDummy::LevelDataDummy(LevelDifficulty difficulty) {
    Id = Number;
    Name = std::to_string(Number);
    FieldWidth = 10;
    FieldHeight = 13;
    Difficulty = difficulty;
    const std::vector<std::int32_t> arrows[] = {
        {1, 2, 1, 1},
        {1, 3, 1, 13, 10, 13, 10, 7, 4, 7, 4, 8, 3, 8, 3, 6, 4, 6},
        {2, 6, 2, 11},
        {2, 12, 3, 12, 3, 9, 4, 9, 4, 12, 6, 12},
        {4, 1, 4, 2},
        {5, 4, 5, 6, 7, 6},
        {5, 11, 8, 11},
        {7, 12, 8, 12},
        {9, 8, 9, 9},
        {9, 11, 9, 12},
        {6, 5, 8, 5, 8, 6, 10, 6},
        {7, 2, 7, 3, 4, 3, 4, 5, 3, 5, 3, 1, 2, 1, 2, 5},
        {6, 2, 5, 2, 5, 1, 8, 1, 8, 3, 9, 3, 9, 4, 6, 4},
        {10, 5, 10, 1, 9, 1, 9, 2},
        {7, 9, 5, 9, 5, 10, 8, 10, 8, 8, 6, 8},
    };
    for (const auto& corners : arrows) Arrows.push_back({.Positions = corners});
}

}  // namespace gameplay
