#pragma once

#include "core/container/Service.h"
#include "engine/run/Routine.h"
#include "ui/hub/MeWindowController.h"

namespace services {
class GlobalUIUpdateNotifier;
class NewsCounts;
class TabBarHelper;
}  // namespace services

namespace screens {

/// The Me tab. It opens the hub and fills it with entries.
class MeHub final
    : public core::Service<services::GlobalUIUpdateNotifier, services::NewsCounts, services::TabBarHelper>,
      public ui::IMeWindowAppStateSender {
public:
    /// Opens the hub, in the menu's scene. If it is open below other windows, these close.
    void Open(std::shared_ptr<ui::IWindowTransition> transition = {});

    ui::MeWindowElementsSettings GetElementsSettings(ui::MeWindowController& controller) override;
    void OnTabBarClick(ui::TabBarButtonType type) override;
    void OnClickSound() override;
    void OnBack() override;

private:
    void Start(services::GlobalUIUpdateNotifier& notifier,
        services::NewsCounts& news,
        services::TabBarHelper& tabs) override;
    void UpdateSoon();

    services::TabBarHelper* _tabs = nullptr;
    engine::RoutineHandle _update;
};

}  // namespace screens
