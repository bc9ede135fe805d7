#pragma once

#include "services/modes/BaseGameModeStrategy.h"

namespace services {

/// The main sequence: each won level is written down, and another one follows.
class DefaultGameModeStrategy final : public BaseGameModeStrategy {
public:
    void OnLevelCompleted(Game& game, Window& window) override;

protected:
    RateUsAnalytics::Placement GetPlacement() const override { return RateUsAnalytics::Placement::core; }
    /// The next level is the first one not yet won: this one.
    void RestartLevel(const std::shared_ptr<Game>&) override { StartNextDefaultLevel(true); }
};

}  // namespace services
