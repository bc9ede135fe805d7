#pragma once

#include "engine/base/Event.h"
#include "ui/kit/TabBarController.h"

#include <functional>
#include <map>
#include <vector>

namespace services {

/// The tabs of the menu and of the windows beside it. Home is always one of them. A feature with a tab says
/// what it opens.
class TabBarHelper final {
public:
    using Type = ui::TabBarButtonType;

    TabBarHelper();
    void AddTab(Type type, std::function<void()> open);
    void RemoveTab(Type type);
    /// Raised for the menu that is open, when a feature adds or removes a tab.
    engine::Event<> Changed;

    /// The tabs from left to right. If there are only Home and Me, there is no bar.
    std::vector<Type> CreateAllButtons() const;
    /// Opens the tab's window. From the scene of a level, the player goes to the menu's scene first. Throws
    /// if no feature has added this tab.
    void HandleTabBarClick(Type type) const;

private:
    std::map<Type, std::function<void()>> _tabs;
};

}  // namespace services
