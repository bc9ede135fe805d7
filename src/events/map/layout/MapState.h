#pragma once

#include "engine/base/EnumNames.h"

#include <cstdint>
#include <numeric>
#include <vector>

namespace events::map {

/// The looks of a level. Kinds of events in which levels have a price also use the last two: the player has
/// enough to buy the level, or not.
enum class MapLevelStateType {
    Hidden,
    Locked,
    Current,
    Done,
    NotPurchasedAndEnough,
    NotPurchasedAndNotEnough,
};
engine::InCamelCase Names(MapLevelStateType);

/// What the map shows: its stages, and the player's progress. Levels and stages count from 0.
struct MapState {
    std::vector<std::uint32_t> LevelsByStages;  // the number of levels in each stage, at least 1
    std::uint32_t LevelsWon = 0;                // over all stages, in order
    float Progress = 0;                         // 0..1, how much of the next level is done
    std::vector<std::uint32_t> MedalsByLevels;  // levels that give an award
    MapLevelStateType CurrentLevelState = MapLevelStateType::Current;  // the look of the next level

    std::uint32_t Levels() const {
        return std::accumulate(LevelsByStages.begin(), LevelsByStages.end(), std::uint32_t{0});
    }
    bool IsCompleted() const { return LevelsWon >= Levels(); }
    /// The next level, or the last one if all are won.
    std::uint32_t CurrentLevel() const { return IsCompleted() ? Levels() - 1 : LevelsWon; }
    std::uint32_t StageOf(std::uint32_t level) const {
        std::uint32_t stage = 0;
        for (std::uint32_t end = 0; stage + 1 < LevelsByStages.size(); ++stage) {
            end += LevelsByStages[stage];
            if (level < end) break;
        }
        return stage;
    }
    MapLevelStateType StateOf(std::uint32_t level) const {
        if (level < LevelsWon) return MapLevelStateType::Done;
        return level == LevelsWon ? CurrentLevelState : MapLevelStateType::Locked;
    }
    /// Whether the bridge above this stage is open.
    bool IsUnlocked(std::uint32_t stage) const { return IsCompleted() || stage < StageOf(LevelsWon); }
};

}  // namespace events::map
