#pragma once

#include "engine/base/Ref.h"

namespace gameplay {

class GameController;
class GameSaveDataManager;
class ILevelOutcome;

/// Reports to the game mode how much of the level is solved: at the start, and after each change.
class GameDataProgressTracker final : public engine::Tracked {
public:
    GameDataProgressTracker(GameController& controller, GameSaveDataManager& save, ILevelOutcome& outcome);

    /// The share of arrows that have left. It is above 0 as soon as the level was touched.
    float GetLevelProgress() const;

private:
    void UpdateGameProgress();

    GameSaveDataManager& _save;
    ILevelOutcome& _outcome;
};

}  // namespace gameplay
