#pragma once

#include "core/container/Service.h"
#include "ui/windows/WindowContract.h"

namespace platform {
class IAdsManager;
class IQuellUtils;
}  // namespace platform

namespace services {

/// Gives the device's status bar what the window on top wants: shown or hidden, with signs that can be read
/// on its ground. Popups leave it as it is, full-screen ads have the screen for themselves.
class StatusBarController final : public core::Service<platform::IQuellUtils> {
    void Start(platform::IQuellUtils& device) override;
    void FollowAds(platform::IAdsManager& ads);
    void OnWindowOpened(ui::IWindowController& window, ui::IWindowsManager& manager);
    void OnThemeChanged();
    void OnAdShown(bool isShown);

    platform::IQuellUtils* _device = nullptr;
    engine::Ref<ui::IWindowController> _window;
    bool _isStatusBar = false;  // asked for by that window
};

}  // namespace services
