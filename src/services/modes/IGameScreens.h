#pragma once

#include "core/container/ProjectContext.h"
#include "gameplay/modes/ILevelOutcome.h"

#include <memory>

namespace ui {
class IWindowTransition;
}

namespace services {

/// Opens the game's own screens from any other screen:
///   services::Screens().OpenHome();
class IGameScreens {
public:
    virtual ~IGameScreens() = default;

    virtual void OpenLevel(std::shared_ptr<gameplay::IGameData> game) = 0;
    /// Opens the screen with the result of the level that was played last. With a transition there is no
    /// celebration, and no ad.
    virtual void OpenWin(
        gameplay::WinPicture picture, std::shared_ptr<ui::IWindowTransition> transition = {}) = 0;
    /// Goes back to the win screen, from a window that one of its cards has opened. Goes home if there is no
    /// win screen.
    virtual void BackToWin(std::shared_ptr<ui::IWindowTransition> transition = {}) = 0;
    /// Opens the home of the present game mode: the menu, unless the mode has a home of its own.
    virtual void OpenHome() = 0;
    virtual void OpenMenu() = 0;
    /// Opens the menu if no window is open. Call this before a popup that a link may bring: the link may have
    /// started the game, and the player would be left without a screen when the popup closes.
    virtual void NeedScreenBelow() = 0;
};

inline IGameScreens& Screens() {
    return *core::ProjectContext::GetInstance<IGameScreens>();
}

}  // namespace services
