#pragma once

#include "engine/base/Ref.h"
#include "engine/plugins/Haptics.h"

namespace gameplay {

class UserProfileManager;

/// Makes the device vibrate, if it can and the player has left that on.
class HapticController final : public engine::Tracked {
public:
    explicit HapticController(const UserProfileManager& profile);

    void Play(engine::HapticPattern pattern);
    void PlayArrowClick();

private:
    bool IsWanted() const;

    const UserProfileManager& _profile;
    const bool _isSupported;
};

}  // namespace gameplay
