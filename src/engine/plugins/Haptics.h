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

/// What a hand feels. A desktop writes it into the log.
class HapticMotor {
public:
    bool Supported() const { return IsThere; }
    void Play(HapticPattern pattern);
    void Vibrate(int milliseconds, int strength);  // of 255

    bool IsThere = true;  // a test takes the motor out of the device
};

HapticMotor& Haptics();

}  // namespace engine
