#pragma once

#include "ui/kit/TabBarController.h"

#include <functional>
#include <map>
#include <vector>

namespace services {

/// The tabs that the menu and its neighbours share. Home is always one of them; a feature that has a tab says
/// what it opens.
class TabBarHelper final {
public:
    using Type = ui::TabBarButtonType;

    TabBarHelper();
    void AddTab(Type type, std::function<void()> open) { _tabs[type] = std::move(open); }
    void RemoveTab(Type type) { _tabs.erase(type); }

    /// As they are shown, from left to right. The Me tab alone beside Home isn't worth a bar.
    std::vector<Type> CreateAllButtons() const;
    /// Throws for a tab that nobody added.
    void HandleTabBarClick(Type type) const { _tabs.at(type)(); }

private:
    std::map<Type, std::function<void()>> _tabs;
};

}  // namespace services
