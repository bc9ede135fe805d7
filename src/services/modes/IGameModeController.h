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

/// The one place where levels are started. It knows which mode is being played; features bring their modes
/// along, see `Feature::AddMode`.
class IGameModeController : public gameplay::ILevelOutcome {
public:
    using StrategyProvider = std::function<std::unique_ptr<IGameModeStrategy>()>;

    virtual gameplay::GameMode ActualGameMode() const = 0;
    /// The mode that is played: what windows and features ask for titles and ways on. Don't keep it, another
    /// level may bring another one.
    virtual IGameModeStrategy& Current() = 0;

    /// Covers the screen, shows the interstitial of that placement (none: empty) and opens the level in the
    /// game scene. With `clearData` what was saved of it is forgotten. A level without an arrow to play would
    /// never end: it is refused before anything has changed, and the player should hear of it.
    virtual engine::Result<void> RequestGameStart(std::shared_ptr<gameplay::IGameData> game,
        bool clearData,
        std::string_view interstitialPlacement = Constants::AdsPlacements::GameStartInterstitial) = 0;

    /// The first provider of a mode stays.
    virtual void RegisterGameModeProvider(gameplay::GameMode mode, StrategyProvider provider) = 0;
    /// Levels of that mode can't be started any more; one in play goes on to its end.
    virtual void UnregisterGameModeProvider(gameplay::GameMode mode) = 0;
};

/// Of the running game.
inline IGameModeController& Modes() {
    return *core::ProjectContext::GetInstance<IGameModeController>();
}

}  // namespace services
