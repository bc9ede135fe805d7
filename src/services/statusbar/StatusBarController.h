#pragma once

#include "core/container/Service.h"
#include "ui/windows/WindowContract.h"

namespace platform {
class IAdsManager;
class IQuellUtils;
}  // namespace platform
namespace ui {
class IWindowsManager;
}

namespace services {

/// Sets the device's status bar as the window on top wants it: shown or hidden, with signs that can be read
/// on the window's background. Popups don't change it, and full-screen ads hide it.
class StatusBarController final : public core::Service<platform::IQuellUtils> {
    void Start(platform::IQuellUtils& device) override;
    void FollowAds(platform::IAdsManager& ads);
    void OnWindowOpened(ui::IWindowController& window, ui::IWindowsManager& manager);
    void OnThemeChanged();
    void OnAdShown(bool isShown);

    platform::IQuellUtils* _device = nullptr;
    engine::Ref<ui::IWindowController> _window;
    bool _isStatusBar = false;  // whether the window on top wants the status bar
};

}  // namespace services
