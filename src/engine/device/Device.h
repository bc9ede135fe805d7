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

/// The phone or tablet on which the game runs. On a desktop, this class imitates one: it has a profile, can
/// be turned and sent to the background, and shows a soft keyboard. It works without a window. Sizes are
/// pixels, and boxes count from the bottom left. Size and density are final before the first scene loads.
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
    float Scale() const { return _profile.Scale; }  // pixels per unit
    float Dpi() const { return _profile.Dpi; }
    Box SafeArea() const;
    float StatusBarHeight() const;
    Box KeyboardArea() const;  // empty while there is no soft keyboard
    Orientation GetOrientation() const { return _orientation; }
    /// Sets the orientations that the game supports; an empty list allows all. The screen turns as the player
    /// holds the device, if that is allowed now.
    void AllowOrientations(std::vector<Orientation> allowed);
    /// The player's languages, the preferred one first, such as "pt-BR".
    const std::vector<std::string>& Languages() const { return _languages; }
    int MemoryMb() const { return _profile.MemoryMb; }
    std::string Version() const { return "1.0.0"; }  // the app's version
    std::string PackageId() const { return "com.quellmoor.fletchwork"; }

    bool OpenUrl(const std::string& address);  // opens only https addresses
    void ShowKeyboard(bool isShown);
    void SetBackground(bool isInBackground);
    bool InBackground() const { return _isInBackground; }
    /// Says whether a plugin's window is over the game. The game has no focus then, also after a visit to the
    /// background.
    void SetCovered(bool isCovered);
    void Quit();
    bool HasQuit() const { return _hasQuit; }
    void Turn();  // by a quarter turn; the screen follows when the game allows it

    int FrameRate = 60;
    SleepMode Sleep = SleepMode::System;
    bool ShowsStatusBar = true;
    bool HasLightStatusBar = false;  // white signs instead of dark ones, for dark screens

    // When the player leaves the game, these events are raised in the order `Focus`, `Pause`, `Quitting`.
    Event<bool> Focus;
    Event<bool> Pause;
    Event<> Resized;  // the size, the orientation or the keyboard's area has changed
    Event<> Quitting;

private:
    bool IsSideways() const;
    bool IsAllowed(Orientation orientation) const;
    void SetOrientation(Orientation orientation);
    void UpdateFocus();

    DeviceProfile _profile;
    Orientation _orientation = Orientation::Portrait;  // of the screen
    Orientation _held = Orientation::Portrait;         // how the player holds the device
    std::vector<Orientation> _allowed;
    std::vector<std::string> _languages;
    bool _isKeyboardShown = false;
    bool _isInBackground = false;
    bool _isCovered = false;
    bool _hasFocus = true;
    bool _hasQuit = false;
};

/// The device on which the game runs: an upright phone, unless the app has added another device to its
/// singletons first.
DesktopDevice& Device();

}  // namespace engine
