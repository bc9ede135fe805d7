#include "tournaments/ui/Visit.h"

#include "services/modes/IGameScreens.h"

#include <utility>

namespace tournaments {

void Visit::GoBack(std::shared_ptr<ui::IWindowTransition> transition) const {
    auto& screens = services::Screens();
    IsAfterLevel ? screens.BackToWin(std::move(transition)) : screens.OpenMenu();
}

}  // namespace tournaments
