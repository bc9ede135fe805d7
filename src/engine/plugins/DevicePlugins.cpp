#include "engine/plugins/DevicePlugins.h"

#include "engine/device/Device.h"
#include "engine/plugins/Bridge.h"

#include <cmath>

namespace engine {

namespace {

class Density final : public Plugin {
public:
    Density() {
        Method("getNativeScale", [] { return Device().Scale(); });
    }
};

class ScreenEdges final : public Plugin {
public:
    ScreenEdges() {
        Method("GetStatusBarHeight", [] { return Pixels(Device().StatusBarHeight()); });
        Method("GetKeyboardHeight", [] { return Pixels(Device().KeyboardArea().Height); });
        Method("PointsToPixels",
            [](int points) { return Pixels(static_cast<float>(points) * Device().Scale()); });
    }

private:
    static int Pixels(float length) { return static_cast<int>(std::lround(length)); }
};

/// Tells one handler how the device lies, whenever it has been turned.
class Rotation final : public Plugin {
public:
    Rotation() {
        Method("SetHandler", [this](MessageHandler handler) { _handler = std::move(handler); });
        Method("RemoveHandler", [this] { _handler = nullptr; });
        _last = Device().GetOrientation();
        Device().Resized.Add(*this, &Rotation::Tell);
    }

private:
    void Tell() {
        const Orientation now = Device().GetOrientation();
        if (now == _last) return;
        _last = now;
        // Numbers count from 1, portrait.
        if (_handler) {
            Bridge().Send(_handler, "OnOrientationChanged", std::to_string(static_cast<int>(now) + 1));
        }
    }

    MessageHandler _handler;
    Orientation _last = Orientation::Portrait;
};

}  // namespace

void AddDevicePlugins() {
    Bridge().Add("com.quellmoor.DeviceHelper", std::make_unique<Density>());
    Bridge().Add("com.quellmoor.core.CoreJbridgeUtils", std::make_unique<ScreenEdges>());
    Bridge().Add("com.quellmoor.core.OrientationListener", std::make_unique<Rotation>());
}

}  // namespace engine
