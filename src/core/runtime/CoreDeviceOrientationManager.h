#pragma once

#include "engine/base/Event.h"
#include "engine/device/Device.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

namespace core {

/// Sets the orientations that the game allows, on phones and on tablets. A feature can lock the current
/// orientation for as long as it needs, and several may do so at once.
class CoreDeviceOrientationManager final : public engine::Component {
public:
    /// The allowed orientations. If there are none, the screen keeps the one that it has.
    struct DeviceSettings {
        void Fields(engine::Visitor& visit);
        bool IsAnyRotations() const { return Allowed().size() > 1; }
        std::vector<engine::Orientation> Allowed() const;
        std::string ToString() const;  // for logs

        bool Portrait = false, PortraitUpsideDown = false, LandscapeLeft = false, LandscapeRight = false;
    };
    void Fields(engine::Visitor& visit);

    void OnStart() override { Apply(); }

    /// The settings for this kind of device. New ones count at once, or after the last lock.
    const DeviceSettings& CurrentSettings() const;
    void SetCurrentSettings(const DeviceSettings& settings);

    void LockOrientation(const engine::Tracked& locker);
    void UnlockOrientation(const engine::Tracked& locker);
    engine::Event<bool> OrientationLocked;  // true when the first lock begins, false when the last one ends

private:
    void Apply() const;

    DeviceSettings _phone, _tablet;
    std::vector<const engine::Tracked*> _lockers;
};

/// Keeps the device from turning the screen for as long as this object exists.
class KeptOrientation final : public engine::Tracked {
public:
    KeptOrientation();
    ~KeptOrientation() override;

private:
    engine::Ref<CoreDeviceOrientationManager> _manager;
};

}  // namespace core
