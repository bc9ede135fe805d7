#pragma once

#include "services/modes/BaseGameModeStrategy.h"
#include "services/modes/NextLevel.h"

namespace services {

/// The main sequence: each won level is saved, and the next one follows.
class DefaultGameModeStrategy final : public BaseGameModeStrategy {
public:
    DefaultGameModeStrategy() : BaseGameModeStrategy(RateUsAnalytics::Placement::core) {}
    void OnLevelCompleted(Game& game, Window& window) override;

protected:
    /// The level to restart isn't won yet, so `StartNextLevel` chooses it again.
    void RestartLevel(const std::shared_ptr<Game>&) override { LeaveFor(StartNextLevel(true)); }
};

}  // namespace services
