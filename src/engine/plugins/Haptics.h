#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"

#include <string>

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

/// The device's vibration motor. A desktop has none: there it only raises `Felt`, for tests.
class HapticMotor {
public:
    bool Supported() const { return IsThere; }
    void Play(HapticPattern pattern);
    void Vibrate(int milliseconds, int strength);  // `strength` is 0 to 255

    Event<const std::string&> Felt;  // such as "haptic failure" or "vibration 30 ms, strength 60"
    bool IsThere = true;             // false for a device without a motor, in tests
};

HapticMotor& Haptics();

}  // namespace engine
