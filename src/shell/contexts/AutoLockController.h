#pragma once

#include "core/container/Service.h"

#include <set>
#include <string>

namespace gameplay {
class UserProfileManager;
}
namespace ui {
class IWindowsManager;
}

namespace shell {

/// Keeps the device's screen on while the player thinks about a level or reads the settings, unless the
/// player has switched that off.
class AutoLockController final : public core::Service<gameplay::UserProfileManager>, public core::IVUnload {
public:
    /// The windows that keep the screen on, by their screen ids.
    AutoLockController(ui::IWindowsManager& windows, std::set<std::string, std::less<>> screens)
        : _windows(windows), _screens(std::move(screens)) {}

    bool IsUnloaded() const override { return _isUnloaded; }
    void Unload() override;

private:
    void Start(gameplay::UserProfileManager& profile) override;
    void Apply() const;

    ui::IWindowsManager& _windows;
    const std::set<std::string, std::less<>> _screens;
    std::set<std::string> _openedWindows;
    const gameplay::UserProfileManager* _profile = nullptr;  // the project context owns it
    bool _isUnloaded = false;
};

}  // namespace shell
