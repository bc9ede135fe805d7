#pragma once

#include "core/container/ProjectContext.h"
#include "engine/base/Result.h"
#include "gameplay/modes/ILevelOutcome.h"
#include "services/Constants.h"

#include <functional>
#include <memory>
#include <string_view>

namespace services {

class IGameModeStrategy;

/// The one place where levels are started. It also has the present game mode. Features add their modes by
/// `Feature::AddMode`.
class IGameModeController : public gameplay::ILevelOutcome {
public:
    using StrategyProvider = std::function<std::unique_ptr<IGameModeStrategy>()>;

    virtual gameplay::GameMode ActualGameMode() const = 0;
    /// The present mode, which gives windows and features their titles and next screens. Don't keep the
    /// reference: the next level may have another mode.
    virtual IGameModeStrategy& Current() = 0;

    /// Covers the screen, shows the interstitial of this placement (empty: none) and opens the level in the
    /// game scene. `clearData` deletes the saved state of the level. A level without arrows would never end,
    /// so it is refused before anything changes. The caller should tell the player about a fault.
    virtual engine::Result<void> RequestGameStart(std::shared_ptr<gameplay::IGameData> game,
        bool clearData,
        std::string_view interstitialPlacement = Constants::AdsPlacements::GameStartInterstitial) = 0;

    /// Adds a game mode. If a mode has two providers, the first one is used.
    virtual void RegisterGameModeProvider(gameplay::GameMode mode, StrategyProvider provider) = 0;
    /// Removes a game mode: no more levels of it can be started. A level that is being played goes on to its
    /// end.
    virtual void UnregisterGameModeProvider(gameplay::GameMode mode) = 0;
};

/// The service that starts levels and knows the present game mode.
inline IGameModeController& Modes() {
    return *core::ProjectContext::GetInstance<IGameModeController>();
}

}  // namespace services
