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

/// The Me tab: opens the hub and says which entries it has.
class MeHub final
    : public core::Service<services::GlobalUIUpdateNotifier, services::NewsCounts, services::TabBarHelper>,
      public ui::IMeWindowAppStateSender {
public:
    /// In the menu's scene. Goes back to it when it lies below other windows.
    void Open();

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
