#include "services/features/TabBarHelper.h"

#include "core/container/ProjectContext.h"
#include "services/modes/IGameModeController.h"

namespace services {

TabBarHelper::TabBarHelper() {
    AddTab(Type::Main, [] { core::ProjectContext::GetInstance<IGameModeController>()->OpenMainScreen(); });
}

std::vector<TabBarHelper::Type> TabBarHelper::CreateAllButtons() const {
    std::vector<Type> buttons;
    for (const auto& [type, open] : _tabs) {
        if (type != Type::Me || buttons.size() >= 2) buttons.push_back(type);
    }
    return buttons;
}

}  // namespace services
