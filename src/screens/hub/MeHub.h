#pragma once

#include "core/container/VInitializeBase.h"
#include "engine/run/Routine.h"
#include "ui/hub/MeWindowController.h"

namespace services {
class GlobalUIUpdateNotifier;
class NewsCounts;
class SoundManager;
class TabBarHelper;
}  // namespace services

namespace screens {

/// The Me tab: opens the hub and says which entries it has.
class MeHub final : public core::VInitializeBase, public ui::IMeWindowAppStateSender {
public:
    using Dependencies = core::DependsOn<services::GlobalUIUpdateNotifier,
        services::NewsCounts,
        services::SoundManager,
        services::TabBarHelper>;

    /// In the menu's scene. Goes back to it when it lies below other windows.
    void Open();

    ui::MeWindowElementsSettings GetElementsSettings(ui::MeWindowController& controller) override;
    void OnTabBarClick(ui::TabBarButtonType type) override;
    void OnClickSound() override;
    void OnBack() override;

private:
    void OnInitialize() override;
    void UpdateSoon();

    engine::RoutineHandle _update;
};

}  // namespace screens
