#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/device/Profiles.h"

#include <string>
#include <vector>

namespace engine {

enum class Orientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight };
InCamelCase Names(Orientation);

enum class SleepMode { Never, System };

/// The phone or tablet that the game runs on, played by the desktop: it has a profile, can be turned, sent to
/// the background, and shows a soft keyboard. It needs no window; one may show it.
/// Sizes are pixels, boxes count from the bottom left. Size and density are final before the first scene
/// loads.
class DesktopDevice final : public Tracked {
public:
    struct Options {
        std::string Profile = "phone";
        bool IsLandscape = false;
        std::vector<std::string> Languages = {"en-US"};
    };
    DesktopDevice() : DesktopDevice(Options{}) {}
    explicit DesktopDevice(const Options& options);

    Vec2 Size() const;
    float Scale() const { return _profile.Scale; }  // pixels a unit
    float Dpi() const { return _profile.Dpi; }
    Box SafeArea() const;
    float StatusBarHeight() const;
    Box KeyboardArea() const;  // empty while no soft keyboard is shown
    Orientation GetOrientation() const { return _orientation; }
    /// The device turns into one of them if it stands otherwise. None allows all.
    void AllowOrientations(std::vector<Orientation> allowed);
    const std::vector<std::string>& Languages() const {
        return _languages;
    }  // preferred first, such as "pt-BR"
    int MemoryMb() const { return _profile.MemoryMb; }
    std::string Model() const { return "desktop " + std::string(_profile.Name); }
    std::string Version() const { return "1.0.0"; }  // of the app
    std::string PackageId() const { return "com.quellmoor.fletchwork"; }

    bool OpenUrl(const std::string& address);  // https only
    void ShowKeyboard(bool isShown);
    void SetBackground(bool isInBackground);
    bool InBackground() const { return _isInBackground; }
    void Quit();
    bool HasQuit() const { return _hasQuit; }
    void Turn();  // by a quarter, if the game allows it
    void SetOrientation(Orientation orientation);

    int FrameRate = 60;
    SleepMode Sleep = SleepMode::System;
    bool ShowsStatusBar = true;
    bool HasLightStatusBar = false;  // for dark screens
    std::vector<std::string> OpenedUrls;

    // In the order in which leaving raises them: focus lost, paused, quitting.
    Event<bool> Focus;
    Event<bool> Pause;
    Event<> Resized;  // the size, the orientation or the safe area changed
    Event<> Quitting;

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

/// An upright phone, unless the app added another device to its singletons before anything else.
DesktopDevice& Device();

}  // namespace engine
