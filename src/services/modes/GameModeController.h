#pragma once

#include "core/container/Service.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameModeStrategy.h"

#include <map>
#include <string>

namespace gameplay {
class GameProfileManager;
class GameSaveRegistry;
}  // namespace gameplay

namespace services {

class IGameScreens;

/// Starts every level and keeps the present game mode. Features add their modes.
class GameModeController final
    : public core::Service<gameplay::GameProfileManager, gameplay::GameSaveRegistry, IGameScreens>,
      public IGameModeController {
public:
    using Game = gameplay::IGameData;
    using Window = gameplay::ILevelWindow;

    void RegisterGameModeProvider(gameplay::GameMode mode, StrategyProvider provider) override;
    void UnregisterGameModeProvider(gameplay::GameMode mode) override;

    gameplay::GameMode ActualGameMode() const override {
        return _game ? _game->GameMode() : gameplay::GameMode::Default;
    }
    IGameModeStrategy& Current() override { return *_strategy; }
    std::shared_ptr<Game> CurrentGame() const override { return _game; }
    /// Throws if the mode has no provider or the level has no content. Nothing has changed then. While
    /// another level is starting, a request is ignored.
    engine::Result<void> RequestGameStart(
        std::shared_ptr<Game> game, bool clearData, std::string_view interstitialPlacement) override;

    // Passes the outcome of the present level to its mode.
    void OnProgressChanged(Game& game, float progress) override;
    void OnLevelCompleted(Game& game, Window& window) override;
    void OnLevelFailed(Game& game, Window& window) override;
    void OpenWinScreen(std::shared_ptr<Game> game, gameplay::WinPicture picture) override;

private:
    void Start(gameplay::GameProfileManager& profile,
        gameplay::GameSaveRegistry& saves,
        IGameScreens& screens) override;
    void OnScreenCovered(std::shared_ptr<Game> game, const std::string& interstitialPlacement);
    void OpenLevel(std::shared_ptr<Game> game);

    gameplay::GameProfileManager* _profile = nullptr;
    gameplay::GameSaveRegistry* _saves = nullptr;
    IGameScreens* _screens = nullptr;
    std::map<gameplay::GameMode, StrategyProvider> _providers;
    std::unique_ptr<IGameModeStrategy> _strategy;
    std::shared_ptr<Game> _game;
    bool _isStarting = false;  // true from the request until the screen is covered and the ad is over
};

}  // namespace services
