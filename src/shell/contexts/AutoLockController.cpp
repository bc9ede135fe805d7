#include "shell/contexts/AutoLockController.h"

#include "engine/device/Device.h"
#include "gameplay/records/UserProfileManager.h"
#include "ui/windows/IWindowsManager.h"

namespace shell {

void AutoLockController::Start(gameplay::UserProfileManager& profile) {
    _profile = &profile;
    _windows.OpenWindow.Add(*this, [this](ui::IWindowController& window) {
        if (!_screens.contains(window.ScreenId())) return;
        _openedWindows.insert(window.ScreenId());
        Apply();
    });
    _windows.WindowClosed.Add(*this, [this](ui::IWindowController& window) {
        if (_openedWindows.erase(window.ScreenId()) > 0) Apply();
    });
    profile.IsAutolockChanged.Add(*this, [this](bool) { Apply(); });
    SetInitialized();
}

void AutoLockController::Apply() const {
    const bool staysAwake = !_isUnloaded && !_openedWindows.empty() && !_profile->IsAutolock();
    engine::Device().Sleep = staysAwake ? engine::SleepMode::Never : engine::SleepMode::System;
}

void AutoLockController::Unload() {
    _isUnloaded = true;
    if (IsInitialized()) Apply();
}

}  // namespace shell
