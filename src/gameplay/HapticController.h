#pragma once

#include "engine/base/Ref.h"
#include "engine/plugins/Haptics.h"

namespace gameplay {

class UserProfileManager;

/// Lets the player's hand feel the game, if the device can and the player likes it.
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
