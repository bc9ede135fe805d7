#include "engine/device/Device.h"

#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/device/Window.h"

#include <SDL_misc.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace engine {

DesktopDevice& Device() {
    return Singleton<DesktopDevice>();
}

DesktopDevice::DesktopDevice(const Options& options) : _languages(options.Languages) {
    const DeviceProfile* profile = FindProfile(options.Profile);
    if (!profile)
        throw std::invalid_argument("no device '" + options.Profile + "': " + std::string(ProfileNames()));
    _profile = *profile;
    if (options.IsLandscape) _orientation = _held = Orientation::LandscapeLeft;
}

bool DesktopDevice::IsSideways() const {
    return _orientation == Orientation::LandscapeLeft || _orientation == Orientation::LandscapeRight;
}

Vec2 DesktopDevice::Size() const {
    return IsSideways() ? Vec2{_profile.Size.Y, _profile.Size.X} : _profile.Size;
}

float DesktopDevice::StatusBarHeight() const {
    return ShowsStatusBar ? _profile.StatusBar : 0;
}

Box DesktopDevice::SafeArea() const {
    const Vec2 size = Size();
    const float top = StatusBarHeight();
    return {0, _profile.BottomInset, size.X, size.Y - _profile.BottomInset - top};
}

Box DesktopDevice::KeyboardArea() const {
    if (!_isKeyboardShown) return {};
    return {0, 0, Size().X, std::min(Size().Y * 0.5f, 290 * _profile.Scale + _profile.BottomInset)};
}

bool DesktopDevice::IsAllowed(Orientation orientation) const {
    return _allowed.empty() || std::ranges::find(_allowed, orientation) != _allowed.end();
}

void DesktopDevice::AllowOrientations(std::vector<Orientation> allowed) {
    _allowed = std::move(allowed);
    SetOrientation(_held);
    if (!IsAllowed(_orientation)) SetOrientation(_allowed.front());
}

void DesktopDevice::SetOrientation(Orientation orientation) {
    if (orientation == _orientation || !IsAllowed(orientation)) return;
    _orientation = orientation;
    Log().Info("Orientation changed to: " + std::string(NameOf(orientation)));
    Resized.Raise();
}

void DesktopDevice::Turn() {
    _held = _held == Orientation::Portrait ? Orientation::LandscapeLeft : Orientation::Portrait;
    SetOrientation(_held);
}

void DesktopDevice::ShowKeyboard(bool isShown) {
    if (_isKeyboardShown == isShown) return;
    _isKeyboardShown = isShown;
    Resized.Raise();
}

void DesktopDevice::SetBackground(bool isInBackground) {
    if (_isInBackground == isInBackground) return;
    _isInBackground = isInBackground;
    if (isInBackground) {
        UpdateFocus();
        Pause.Raise(true);
    } else {
        Pause.Raise(false);
        UpdateFocus();
    }
}

void DesktopDevice::SetCovered(bool isCovered) {
    _isCovered = isCovered;
    UpdateFocus();
}

void DesktopDevice::UpdateFocus() {
    const bool hasFocus = !_isInBackground && !_isCovered;
    if (std::exchange(_hasFocus, hasFocus) != hasFocus) Focus.Raise(hasFocus);
}

void DesktopDevice::Quit() {
    if (_hasQuit) return;
    _hasQuit = true;
    SetBackground(true);
    Quitting.Raise();
}

bool DesktopDevice::OpenUrl(const std::string& address) {
    if (!address.starts_with("https://")) {
        Log().Warning("refused to open " + address);
        return false;
    }
    Log().Info("opens " + address);
    // Without a window, as in tests, the address is only logged.
    return !CurrentWindow() || SDL_OpenURL(address.c_str()) == 0;
}

}  // namespace engine
