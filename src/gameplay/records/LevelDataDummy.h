#pragma once

#include "gameplay/records/LevelData.h"

namespace gameplay {

/// The level that is built into the game, for the case that no other can be loaded.
struct LevelDataDummy : LevelData {
    static constexpr std::int32_t Number = 777;

    explicit LevelDataDummy(LevelDifficulty difficulty);
};

}  // namespace gameplay
