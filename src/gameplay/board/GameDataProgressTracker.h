#pragma once

#include "engine/base/Ref.h"

namespace gameplay {

class GameController;
class GameSaveDataManager;
class ILevelOutcome;

/// Tells the game mode how much of the level is solved: at the start, and whenever that may have changed.
class GameDataProgressTracker final : public engine::Tracked {
public:
    GameDataProgressTracker(GameController& controller, GameSaveDataManager& save, ILevelOutcome& outcome);

    /// The share of the arrows that have left. A level that was touched is never at 0.
    float GetLevelProgress() const;

private:
    void UpdateGameProgress();

    GameSaveDataManager& _save;
    ILevelOutcome& _outcome;
};

}  // namespace gameplay
