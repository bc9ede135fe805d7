#pragma once

#include "engine/base/Event.h"
#include "engine/device/Device.h"
#include "engine/scene/Component.h"

#include <vector>

namespace core {

/// Says which ways up the game may be held, on phones and on tablets. A feature can hold the screen as it
/// stands for as long as it needs; several may do so at once.
class CoreDeviceOrientationManager final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override { Apply(); }

    void LockOrientation(const engine::Tracked& locker);
    void UnlockOrientation(const engine::Tracked& locker);
    /// Once more, after somebody else had a say.
    void Apply() const;
    engine::Event<bool> OrientationLocked;  // true when the first lock begins, false when the last one ends

private:
    std::vector<engine::Orientation> _phone;  // none: the screen stays as it stands
    std::vector<engine::Orientation> _tablet;
    std::vector<const engine::Tracked*> _lockers;
};

}  // namespace core
