#include "tournaments/ui/Visit.h"

#include "core/container/ProjectContext.h"
#include "services/modes/IGameScreens.h"
#include "ui/windows/IWindowsManager.h"

#include <utility>

namespace tournaments {

std::string TopScreen() {
    const auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
    const auto* top = windows ? windows->GetTop() : nullptr;
    return top ? top->ScreenId() : "";
}

void Visit::GoBack(std::shared_ptr<ui::IWindowTransition> transition) const {
    auto& screens = services::Screens();
    if (IsAfterLevel || IsBackToWinScreen) {
        screens.BackToWin(std::move(transition));
    } else {
        screens.OpenHome();
    }
}

}  // namespace tournaments
