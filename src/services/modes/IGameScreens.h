#pragma once

#include "gameplay/modes/ILevelOutcome.h"

#include <memory>

namespace ui {
class IWindowTransition;
}

namespace services {

/// The game's own screens, as far as levels lead to them.
class IGameScreens {
public:
    virtual ~IGameScreens() = default;

    /// The game scene must be there.
    virtual void OpenLevel(std::shared_ptr<gameplay::IGameData> game) = 0;
    virtual void OpenWin(gameplay::WinPicture picture) = 0;
    /// False: there is none to go back to.
    virtual bool BackToWin(std::shared_ptr<ui::IWindowTransition> transition) = 0;
    /// The menu scene must be there. Back to it, when it lies below others.
    virtual void OpenMenu() = 0;
};

}  // namespace services
