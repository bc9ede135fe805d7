#pragma once

#include "engine/base/Ref.h"
#include "engine/plugins/Haptics.h"

namespace gameplay {
class UserProfileManager;
}

namespace services {

/// Lets the player's hand feel the game, if the device can and the player likes it.
class HapticController final : public engine::Tracked {
public:
    explicit HapticController(const gameplay::UserProfileManager& profile);

    void Play(engine::HapticPattern pattern);
    void PlayArrowClick();

private:
    bool IsWanted() const;

    const gameplay::UserProfileManager& _profile;
    const bool _isSupported;
};

}  // namespace services
