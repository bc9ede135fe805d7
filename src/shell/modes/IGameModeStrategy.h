#pragma once

#include "services/modes/IGameModeController.h"

namespace shell {

/// What a game mode makes of its levels: their titles, what a win, a loss and the back button lead to.
/// It lives until another mode is played. `GameModeController` hands everything on to it; the functions are
/// explained there.
class IGameModeStrategy : public engine::Tracked {
public:
    using Game = gameplay::IGameData;
    using Window = gameplay::ILevelWindow;

    virtual void OnLevelStarted(std::shared_ptr<Game> game, Window& window) = 0;
    virtual void OnProgressChanged(Game& game, float progress) = 0;
    virtual void OnLevelCompleted(Game& game, Window& window) = 0;
    virtual void OnLevelFailed(Game& game, Window& window) = 0;

    virtual std::string GetLevelTitle() = 0;
    virtual std::string GetLevelSubtitleKey() = 0;
    virtual void OnGameScreenBackClick(Game& game) = 0;

    virtual void OpenWinScreen(std::shared_ptr<Game> game, gameplay::WinPicture picture) = 0;
    virtual std::map<services::WinScreenButtonType, std::function<void()>> GetWinScreenButtonsConfig() = 0;
    virtual std::vector<services::WidgetData> GetWinScreenWidgets(gameplay::GameMode mode) = 0;
    virtual void OnWinScreenOpened() = 0;

    virtual void OpenMainScreen() = 0;
};

}  // namespace shell
