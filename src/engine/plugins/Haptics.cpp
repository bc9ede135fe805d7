#include "engine/plugins/Haptics.h"

#include "engine/base/Singletons.h"

#include <string>

namespace engine {

HapticMotor& Haptics() {
    return Singleton<HapticMotor>();
}

void HapticMotor::Play(HapticPattern pattern) {
    if (!IsThere || pattern == HapticPattern::None) return;
    Felt.Raise("haptic " + std::string(NameOf(pattern)));
}

void HapticMotor::Vibrate(int milliseconds, int strength) {
    if (!IsThere) return;
    Felt.Raise("vibration " + std::to_string(milliseconds) + " ms, strength " + std::to_string(strength));
}

}  // namespace engine
