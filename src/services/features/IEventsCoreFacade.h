#pragma once

#include "core/container/IFeature.h"
#include "gameplay/modes/GameData.h"

namespace services {

/// Live events, as the game sees them. They count levels of every mode.
class IEventsCoreFacade : public core::IFeature {
public:
    virtual void AnyLevelStarted(const gameplay::IGameData& game) = 0;
    virtual void AnyLevelCompleted(const gameplay::IGameData& game) = 0;
    virtual void AnyLevelLose(const gameplay::IGameData& game) = 0;
    /// So many arrows have just left the field.
    virtual void LevelScorePointsAchieved(const gameplay::IGameData& game, int points) = 0;
};

}  // namespace services
