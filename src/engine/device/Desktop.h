#pragma once

#include "engine/device/Device.h"
#include "engine/device/Profiles.h"

#include <string>
#include <vector>

namespace engine {

/// A phone or tablet played by the desktop: it has a profile, can be turned, sent to the background,
/// and shows a soft keyboard. It needs no window; one may show it.
class DesktopDevice final : public DeviceBase {
public:
    struct Options {
        std::string Profile = "phone";
        bool IsLandscape = false;
        std::vector<std::string> Languages = {"en-US"};
    };
    explicit DesktopDevice(const Options& options);

    Vec2 Size() const override;
    float Scale() const override { return _profile.Scale; }
    float Dpi() const override { return _profile.Dpi; }
    Box SafeArea() const override;
    float StatusBarHeight() const override;
    Box KeyboardArea() const override;
    Orientation GetOrientation() const override { return _orientation; }
    void AllowOrientations(std::vector<Orientation> allowed) override;
    std::vector<std::string> Languages() const override { return _languages; }
    int MemoryMb() const override { return _profile.MemoryMb; }
    std::string Model() const override { return "desktop " + std::string(_profile.Name); }
    std::string Version() const override { return "1.0.0"; }
    std::string PackageId() const override { return "com.quellmoor.fletchwork"; }

    void SetFrameRate(int framesPerSecond) override { FrameRate = framesPerSecond; }
    void SetSleep(SleepMode mode) override { Sleep = mode; }
    bool OpenUrl(const std::string& address) override;
    void ShowKeyboard(bool isShown) override;
    void ToBackground() override { SetBackground(true); }
    void Quit() override;

    // ---- What a player does to the device
    void Turn();  // by a quarter, if the game allows it
    void SetOrientation(Orientation orientation);
    void SetBackground(bool isInBackground);
    bool InBackground() const { return _isInBackground; }
    bool HasQuit() const { return _hasQuit; }

    int FrameRate = 60;
    SleepMode Sleep = SleepMode::System;
    bool ShowsStatusBar = true;
    bool HasLightStatusBar = false;  // for dark screens
    std::vector<std::string> OpenedUrls;

private:
    bool IsSideways() const;
    bool IsAllowed(Orientation orientation) const;

    DeviceProfile _profile;
    Orientation _orientation = Orientation::Portrait;
    std::vector<Orientation> _allowed;
    std::vector<std::string> _languages;
    bool _isKeyboardShown = false;
    bool _isInBackground = false;
    bool _hasQuit = false;
};

}  // namespace engine
