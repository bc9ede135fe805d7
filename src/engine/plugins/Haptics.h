#pragma once

#include "engine/base/EnumNames.h"

namespace engine {

enum class HapticPattern {
    Selection,
    Success,
    Warning,
    Failure,
    LightImpact,
    MediumImpact,
    HeavyImpact,
    RigidImpact,
    SoftImpact,
    None
};
InCamelCase Names(HapticPattern);

/// The device's vibration motor. On a desktop, it writes to the log instead.
class HapticMotor {
public:
    bool Supported() const { return IsThere; }
    void Play(HapticPattern pattern);
    void Vibrate(int milliseconds, int strength);  // `strength` is 0 to 255

    bool IsThere = true;  // false for a device without a motor, in tests
};

HapticMotor& Haptics();

}  // namespace engine
