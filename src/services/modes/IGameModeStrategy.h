#pragma once

#include "engine/data/Keys.h"
#include "gameplay/modes/ILevelOutcome.h"
#include "services/modes/ResultLook.h"

#include <memory>
#include <string>

namespace ui {
class IWindowTransition;
}

namespace services {

/// The rules of a game mode: the titles of its levels, and what follows a win, a loss and the back button.
/// The object lives until a level of another mode starts. `BaseGameModeStrategy` has what all modes share.
class IGameModeStrategy : public engine::Tracked {
public:
    using Game = gameplay::IGameData;
    using Window = gameplay::ILevelWindow;

    virtual void OnLevelStarted(std::shared_ptr<Game> game, Window& window) = 0;
    virtual void OnProgressChanged(Game& game, float progress) = 0;
    virtual void OnLevelCompleted(Game& game, Window& window) = 0;
    virtual void OnLevelFailed(Game& game, Window& window) = 0;

    // ---- The game window
    virtual std::string GetLevelTitle() = 0;
    virtual engine::TextKey GetLevelSubtitleKey() = 0;
    virtual void OnGameScreenBackClick(Game& game) = 0;

    // ---- The win screen
    virtual void OpenWinScreen(std::shared_ptr<Game> game, gameplay::WinPicture picture) = 0;
    /// How the win screen looks, and where its buttons lead.
    virtual ResultLook GetResultLook() = 0;
    /// Opens the question for a rating, or another window that follows the win screen.
    virtual void OnWinScreenOpened() = 0;

    // ---- Screens of the mode's own, which other screens lead back to. They may be asked for at any time,
    // also after the mode's feature has ended.
    /// Opens the mode's own home. Returns false if it has none; then the menu opens.
    virtual bool OpenMainScreen() { return false; }
    /// Goes back to the mode's own screen with the result of a level. Returns false if it isn't open; then
    /// the win screen is looked for, and after it the home.
    virtual bool ReturnToWinScreen(const std::shared_ptr<ui::IWindowTransition>&) { return false; }
};

}  // namespace services
