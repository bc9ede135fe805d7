#include "services/features/TabBarHelper.h"

#include "services/modes/IGameScreens.h"

namespace services {

TabBarHelper::TabBarHelper() {
    AddTab(Type::Main, [] { Screens().OpenMenu(); });
}

std::vector<TabBarHelper::Type> TabBarHelper::CreateAllButtons() const {
    std::vector<Type> buttons;
    for (const auto& [type, open] : _tabs) {
        if (type != Type::Me || buttons.size() >= 2) buttons.push_back(type);
    }
    return buttons;
}

}  // namespace services
