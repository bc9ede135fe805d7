#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Result.h"
#include "gameplay/modes/ILevelOutcome.h"
#include "services/winwidgets/WinScreenWidgetsProvidersRegistry.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace services {

enum class WinScreenButtonType { Next, Main, Continue };
constexpr auto Names(WinScreenButtonType) {
    using engine::Named;
    return std::array{
        Named{WinScreenButtonType::Next, "Next"},
        Named{WinScreenButtonType::Main, "Main"},
        Named{WinScreenButtonType::Continue, "Continue"},
    };
}

/// What the game's windows may ask of the mode that is being played, and the one place where levels are
/// started.
class IGameModeController : public gameplay::ILevelOutcome {
public:
    virtual gameplay::GameMode ActualGameMode() const = 0;

    /// Covers the screen, shows the interstitial of that placement (none: empty) and opens the level in the
    /// game scene. With `clearData` what was saved of it is forgotten. A level without an arrow to play would
    /// never end: it is refused before anything has changed, and the player should hear of it.
    virtual engine::Result<void> RequestGameStart(std::shared_ptr<gameplay::IGameData> game,
        bool clearData,
        std::string_view interstitialPlacement) = 0;
    virtual void OnLevelStarted(gameplay::IGameData& game, gameplay::ILevelWindow& window) = 0;

    // ---- The game window
    virtual std::string GetLevelTitle() = 0;
    virtual std::string GetLevelSubtitleKey() = 0;
    virtual void OnGameScreenBackClick(gameplay::IGameData& game) = 0;

    // ---- The win screen
    virtual std::map<WinScreenButtonType, std::function<void()>> GetWinScreenButtonsConfig() = 0;
    /// The features' cards, in their order. Later requests to remove one come from the registry.
    virtual std::vector<WidgetData> GetWinScreenWidgets() = 0;
    /// The rating prompt or whatever else comes once the win screen stands.
    virtual void OnWinScreenOpened() = 0;

    virtual void OpenMainScreen() = 0;
};

}  // namespace services
