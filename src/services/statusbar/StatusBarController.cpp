#include "services/statusbar/StatusBarController.h"

#include "core/container/ProjectContext.h"
#include "platform/ads/IAdsManager.h"
#include "platform/native/IQuellUtils.h"
#include "ui/themes/ThemeManager.h"
#include "ui/windows/WindowsManager.h"

namespace services {

void StatusBarController::Start(platform::IQuellUtils& device) {
    _device = &device;
    ui::WindowsManager::Static().OpenWindow.Add(*this, &StatusBarController::OnWindowOpened);
    ui::WindowsManager::Static().WindowClosed.Add(
        *this, [this](ui::IWindowController&, ui::IWindowsManager& manager) {
            if (auto* uncovered = manager.GetTop()) OnWindowOpened(*uncovered, manager);
        });
    ui::Themes().OnThemeChanged.Add(*this, &StatusBarController::OnThemeChanged);
    core::ProjectContext::AddCallback<platform::IAdsManager>(
        *this, [this](platform::IAdsManager& ads) { FollowAds(ads); });
    SetInitialized();
}

void StatusBarController::OnWindowOpened(ui::IWindowController& window, ui::IWindowsManager& manager) {
    if (manager.IsTopPopup() && manager.GetTop() == &window) return;
    _window = window;
    const bool isStatusBar = window.Traits().IsStatusBar;
    if (isStatusBar != _isStatusBar) {
        _isStatusBar = isStatusBar;
        if (isStatusBar) {
            _device->ShowStatusBar();
        } else {
            _device->HideStatusBar();
        }
    }
    OnThemeChanged();
}

void StatusBarController::OnThemeChanged() {
    const auto* window = _window.Get();
    if (!window) return;
    core::StatusBarStyle style = window->Traits().StatusBar;
    if (style == core::StatusBarStyle::Default) {
        style = ui::Themes().GetStatusBarStyle(true).value_or(_device->StatusBar());
    }
    _device->SetStatusBar(style);
}

void StatusBarController::FollowAds(platform::IAdsManager& ads) {
    const auto follow = [this]<class State>(State state) {
        if (state == State::showing) OnAdShown(true);
        if (state == State::closed) OnAdShown(false);
    };
    ads.InterstitialStateChanged.Add(*this, follow);
    ads.RewardedStateChanged.Add(*this, follow);
    ads.CrossPromoStateChanged.Add(*this, follow);
}

void StatusBarController::OnAdShown(bool isShown) {
    if (isShown) {
        _device->HideStatusBar();
    } else if (_isStatusBar) {
        _device->ShowStatusBar();
    }
}

}  // namespace services
