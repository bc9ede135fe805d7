#pragma once

#include "core/container/ProjectContext.h"
#include "gameplay/modes/ILevelOutcome.h"

#include <memory>

namespace ui {
class IWindowTransition;
}

namespace services {

/// The game's own screens, from wherever the player is:
///   services::Screens().OpenMenu();
class IGameScreens {
public:
    virtual ~IGameScreens() = default;

    virtual void OpenLevel(std::shared_ptr<gameplay::IGameData> game) = 0;
    /// After the level that has just been played.
    virtual void OpenWin(gameplay::WinPicture picture) = 0;
    /// From a window that was opened from one of its cards. Without a screen after a level to go back to, the
    /// menu opens.
    virtual void BackToWin(std::shared_ptr<ui::IWindowTransition> transition = {}) = 0;
    virtual void OpenMenu() = 0;
};

inline IGameScreens& Screens() {
    return *core::ProjectContext::GetInstance<IGameScreens>();
}

}  // namespace services
