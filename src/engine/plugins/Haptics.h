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
constexpr auto Names(HapticPattern) {
    return std::array{
        Named{HapticPattern::Selection, "selection"},
        Named{HapticPattern::Success, "success"},
        Named{HapticPattern::Warning, "warning"},
        Named{HapticPattern::Failure, "failure"},
        Named{HapticPattern::LightImpact, "lightImpact"},
        Named{HapticPattern::MediumImpact, "mediumImpact"},
        Named{HapticPattern::HeavyImpact, "heavyImpact"},
        Named{HapticPattern::RigidImpact, "rigidImpact"},
        Named{HapticPattern::SoftImpact, "softImpact"},
        Named{HapticPattern::None, "none"},
    };
}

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
