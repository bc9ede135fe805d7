#pragma once

#include "core/container/VInitializeBase.h"

#include <memory>

namespace ui {
class IWindowsManager;
class IWindowTransition;
struct MeWindowElementSettingsBase;
}  // namespace ui

namespace services {

/// How the window with the awards fits to the screen that opens it.
struct AwardsScreenData {
    bool IsBackButtonType = false;                                // it has a back button instead of Done
    std::shared_ptr<ui::IWindowTransition> CloseTransition = {};  // null: it closes as all pages do
};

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
    virtual void OpenWindow(ui::IWindowsManager& windows, AwardsScreenData data = {}) = 0;
};

}  // namespace services
