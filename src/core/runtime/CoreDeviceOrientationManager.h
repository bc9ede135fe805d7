#pragma once

#include "engine/base/Event.h"
#include "engine/device/Device.h"
#include "engine/scene/Component.h"

#include <vector>

namespace core {

/// Sets the orientations that the game allows, on phones and on tablets. A feature can lock the current
/// orientation for as long as it needs, and several may do so at once.
class CoreDeviceOrientationManager final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override { Apply(); }

    void LockOrientation(const engine::Tracked& locker);
    void UnlockOrientation(const engine::Tracked& locker);
    engine::Event<bool> OrientationLocked;  // true when the first lock begins, false when the last one ends

private:
    void Apply() const;

    std::vector<engine::Orientation> _phone;  // if empty, the screen keeps its orientation
    std::vector<engine::Orientation> _tablet;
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
