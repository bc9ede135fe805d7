#include "tournaments/ui/Visit.h"

#include "services/modes/IGameScreens.h"

#include <utility>

namespace tournaments {

void Visit::GoBack(std::shared_ptr<ui::IWindowTransition> transition) const {
    auto& screens = services::Screens();
    if (IsAfterLevel || IsBackToWinScreen) {
        screens.BackToWin(std::move(transition));
    } else {
        screens.OpenHome();
    }
}

}  // namespace tournaments
