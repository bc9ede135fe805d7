#include "services/modes/GameModeController.h"

#include "gameplay/board/ReleaseRules.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "platform/ads/IAdsManager.h"
#include "services/modes/DefaultGameModeStrategy.h"
#include "services/modes/IGameScreens.h"
#include "services/scenes/GlobalFade.h"
#include "ui/windows/InputLocker.h"

#include <stdexcept>
#include <utility>

namespace services {

using gameplay::GameMode;

void GameModeController::Start(
    gameplay::GameProfileManager& profile, gameplay::GameSaveRegistry& saves, IGameScreens& screens) {
    _profile = &profile;
    _saves = &saves;
    _screens = &screens;
    RegisterGameModeProvider(GameMode::Default, [] { return std::make_unique<DefaultGameModeStrategy>(); });
    _strategy = _providers.at(GameMode::Default)();
    SetInitialized();
}

void GameModeController::RegisterGameModeProvider(GameMode mode, StrategyProvider provider) {
    _providers.emplace(mode, std::move(provider));
}

void GameModeController::UnregisterGameModeProvider(GameMode mode) {
    _providers.erase(mode);
}

// ---- Starting a level

engine::Result<void> GameModeController::RequestGameStart(
    std::shared_ptr<Game> game, bool clearData, std::string_view interstitialPlacement) {
    // The level is checked before the screen is covered. After a later fault the player would see only the
    // cover.
    if (!_providers.contains(game->GameMode())) {
        throw std::invalid_argument(
            "GameMode - " + std::string(engine::NameOf(game->GameMode())) + " not found");
    }
    if (!game->LevelData()) throw std::invalid_argument("level " + game->LevelId() + " has no content");
    if (gameplay::ReleaseRules(*game->LevelData()).IsEmpty()) {
        return engine::Fail("level " + game->LevelId() + " has nothing to play");
    }
    if (std::exchange(_isStarting, true)) return {};

    if (clearData) _saves->Clear(game->GameMode(), game->SaveName());
    auto lock = ui::InputLocker::Lock("[gamemode_controller]");
    GlobalFade::Instance()->PlayShow(
        [this, lock, game = std::move(game), placement = std::string(interstitialPlacement)]() mutable {
            lock.Unlock();
            OnScreenCovered(std::move(game), placement);
        });
    return {};
}

void GameModeController::OnScreenCovered(
    std::shared_ptr<Game> game, const std::string& interstitialPlacement) {
    _profile->AddLevelsAttempts(game->GameMode(), 1);
    // The ads service may still be starting.
    auto* ads = core::ProjectContext::GetInstance<platform::IAdsManager>();
    if (!ads || interstitialPlacement.empty()) return OpenLevel(std::move(game));
    // Until the ad opens, the screen below would still get the back key.
    constexpr float longest = 150;  // seconds; the ads service gives up earlier
    ads->After(interstitialPlacement,
        *this,
        [this, game = std::move(game), lock = ui::InputLocker::Hold("[gamemode_controller]", longest)] {
            OpenLevel(game);
        });
}

void GameModeController::OpenLevel(std::shared_ptr<Game> game) {
    _isStarting = false;
    if (!_providers.contains(game->GameMode())) {  // the mode's feature has ended during the ad
        GlobalFade::Instance()->Hide();
        return _screens->OpenMenu();
    }
    const GameMode before = ActualGameMode(), mode = game->GameMode();
    _game = std::move(game);
    if (mode != before) _strategy = _providers.at(mode)();
    _screens->OpenLevel(_game);
}

// ---- What happens in a level is passed on to its game mode

void GameModeController::OnProgressChanged(Game& game, float progress) {
    _strategy->OnProgressChanged(game, progress);
}
void GameModeController::OnLevelCompleted(Game& game, Window& window) {
    _strategy->OnLevelCompleted(game, window);
}
void GameModeController::OnLevelFailed(Game& game, Window& window) {
    _strategy->OnLevelFailed(game, window);
}
void GameModeController::OpenWinScreen(std::shared_ptr<Game> game, gameplay::WinPicture picture) {
    _strategy->OpenWinScreen(std::move(game), std::move(picture));
}

}  // namespace services
