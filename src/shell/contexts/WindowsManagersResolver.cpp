#include "shell/contexts/WindowsManagersResolver.h"

#include "platform/native/IQuellAppController.h"
#include "platform/native/IQuellUtils.h"
#include "ui/windows/WindowsManager.h"

namespace shell {

void WindowsManagersResolver::OnInitialize() {
    ui::WindowsManager::Static().OpenWindow.Add(
        *this, [this](ui::IWindowController& window, ui::IWindowsManager&) {
            _lastRegisteredScreenId = window.ScreenId();
            Report();
        });
    _app.AppStateChanged.Add(*this, [this](platform::QuellAppState state) {
        if (state == platform::QuellAppState::foreground) Report();
    });
    SetInitialized();
}

void WindowsManagersResolver::Report() const {
    _utils.SetActiveScreenToModule(_lastRegisteredScreenId, true);
}

}  // namespace shell
