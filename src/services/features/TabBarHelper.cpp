#include "services/features/TabBarHelper.h"

#include "services/modes/IGameScreens.h"
#include "services/scenes/SceneHelper.h"

#include <utility>

namespace services {

TabBarHelper::TabBarHelper() {
    AddTab(Type::Main, [] { Screens().OpenMenu(); });
}

void TabBarHelper::AddTab(Type type, std::function<void()> open) {
    _tabs[type] = std::move(open);
    Changed.Raise();
}

void TabBarHelper::RemoveTab(Type type) {
    _tabs.erase(type);
    Changed.Raise();
}

std::vector<TabBarHelper::Type> TabBarHelper::CreateAllButtons() const {
    std::vector<Type> buttons;
    for (const auto& [type, open] : _tabs) {
        if (type != Type::Me || buttons.size() >= 2) buttons.push_back(type);
    }
    return buttons;
}

void TabBarHelper::HandleTabBarClick(Type type) const {
    const auto open = _tabs.at(type);  // a copy, because the feature may end during the call
    if (SceneHelper::CurrentScene() != ProjectScenes::Game) return open();
    SceneHelper::LoadScene(ProjectScenes::Menu, open);
}

}  // namespace services
