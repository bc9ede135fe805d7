#pragma once

#include "core/container/VInitializeBase.h"

#include <memory>

namespace ui {
class IWindowsManager;
struct MeWindowElementSettingsBase;
}  // namespace ui

namespace services {

/// Trophies and cups, as the game sees them.
class IAwardsInitializer : public core::VInitializeBase {
public:
    virtual bool IsAwardsFeatureEnabled() const = 0;
    virtual int GetTotalUnwatched() const = 0;
    engine::Event<int> UnwatchedCountChanged;

    /// Its row in the Me hub, with the pane behind it. None without awards.
    virtual std::shared_ptr<const ui::MeWindowElementSettingsBase> HubEntry() const = 0;
    /// For menus without a hub.
    virtual void OpenWindow(ui::IWindowsManager& windows) = 0;
};

}  // namespace services
