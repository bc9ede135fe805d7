#include "tournaments/ui/Visit.h"

#include "services/modes/IGameModeController.h"
#include "services/modes/IGameModeStrategy.h"

#include <utility>

namespace tournaments {

void Visit::GoBack(std::shared_ptr<ui::IWindowTransition> transition) const {
    auto& mode = services::Modes().Current();
    IsAfterLevel ? mode.ReturnToWinScreen(std::move(transition)) : mode.OpenMainScreen();
}

}  // namespace tournaments
