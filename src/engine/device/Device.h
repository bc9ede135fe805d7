#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

enum class Orientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight };
InCamelCase Names(Orientation);

enum class SleepMode { Never, System };

/// The phone or tablet that the game runs on. Sizes are pixels, boxes count from the bottom left.
/// Size and density are final before the first scene loads.
class DeviceBase : public Tracked {
public:
    virtual Vec2 Size() const = 0;
    virtual float Scale() const = 0;  // pixels a unit
    virtual float Dpi() const = 0;
    virtual Box SafeArea() const = 0;
    virtual float StatusBarHeight() const = 0;
    virtual Box KeyboardArea() const = 0;  // empty while no soft keyboard is shown
    virtual Orientation GetOrientation() const = 0;
    /// The device turns into one of them if it stands otherwise. None allows all.
    virtual void AllowOrientations(std::vector<Orientation> allowed) = 0;
    virtual std::vector<std::string> Languages() const = 0;  // preferred first, such as "pt-BR"
    virtual int MemoryMb() const = 0;
    virtual std::string Model() const = 0;
    virtual std::string Version() const = 0;  // of the app
    virtual std::string PackageId() const = 0;

    virtual void SetFrameRate(int framesPerSecond) = 0;
    virtual void SetSleep(SleepMode mode) = 0;
    virtual bool OpenUrl(const std::string& address) = 0;  // https only
    virtual void ShowKeyboard(bool isShown) = 0;
    virtual void ToBackground() = 0;
    virtual void Quit() = 0;

    // In the order in which leaving raises them: focus lost, paused, quitting.
    Event<bool> Focus;
    Event<bool> Pause;
    Event<> Resized;  // the size, the orientation or the safe area changed
    Event<> Quitting;
};

DeviceBase& Device();
/// Puts the device in place; the app does it before anything else starts.
void SetDevice(std::unique_ptr<DeviceBase> device);

}  // namespace engine
