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

/// Keeps the device from falling asleep while the player thinks over a level or reads the settings, unless
/// the player wants it to.
class AutoLockController final : public core::Service<gameplay::UserProfileManager>, public core::IVUnload {
public:
    /// The windows over which the device stays awake, by their screen ids.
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
