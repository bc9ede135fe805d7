#pragma once

#include "engine/data/Keys.h"
#include "gameplay/modes/ILevelOutcome.h"
#include "services/modes/ResultLook.h"

#include <memory>
#include <string>

namespace services {

/// What a game mode makes of its levels: their titles, what a win, a loss and the back button lead to.
/// It lives until a level of another mode starts. `BaseGameModeStrategy` has what all modes have in
/// common.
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
    /// How that screen looks, and where its buttons lead.
    virtual ResultLook GetResultLook() = 0;
    /// The rating prompt or whatever else comes once the win screen stands. Whether something does: then the
    /// features' own popups wait for the next screen.
    virtual bool OnWinScreenOpened() = 0;
};

}  // namespace services
