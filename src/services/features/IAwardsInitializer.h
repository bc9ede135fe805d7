#pragma once

#include "core/container/VInitializeBase.h"

#include <memory>

namespace ui {
class IWindowsManager;
struct MeWindowElementSettingsBase;
}  // namespace ui

namespace services {

/// The game's interface to trophies and cups.
class IAwardsInitializer : public core::VInitializeBase {
public:
    virtual bool IsAwardsFeatureEnabled() const = 0;
    virtual int GetTotalUnwatched() const = 0;
    engine::Event<int> UnwatchedCountChanged;

    /// The row of the awards in the Me hub, with the pane that this row opens. Null if the game has no
    /// awards.
    virtual std::shared_ptr<const ui::MeWindowElementSettingsBase> HubEntry() const = 0;
    /// Opens the awards, for menus without a hub.
    virtual void OpenWindow(ui::IWindowsManager& windows) = 0;
};

}  // namespace services
