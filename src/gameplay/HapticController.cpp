#include "gameplay/HapticController.h"

#include "gameplay/records/UserProfileManager.h"

namespace gameplay {

HapticController::HapticController(const UserProfileManager& profile)
    : _profile(profile), _isSupported(engine::Haptics().Supported()) {}

bool HapticController::IsWanted() const {
    return _isSupported && _profile.IsVibration();
}

void HapticController::Play(engine::HapticPattern pattern) {
    if (IsWanted()) engine::Haptics().Play(pattern);
}

void HapticController::PlayArrowClick() {
    constexpr int Milliseconds = 30;
    constexpr int Strength = 60;
    if (IsWanted()) engine::Haptics().Vibrate(Milliseconds, Strength);
}

}  // namespace gameplay
