#pragma once

#include "core/container/Service.h"

namespace gameplay {
class GameProfileManager;
class UserProfileManager;
}  // namespace gameplay
namespace platform {
class IAdsManager;
}

namespace services {

/// Tells the ads plugin what is in the player's profile: whether there are ads, and how many levels were
/// begun.
class AdsStateHandler final : public core::Service<platform::IAdsManager,
                                  gameplay::UserProfileManager,
                                  gameplay::GameProfileManager> {
    void Start(platform::IAdsManager& ads,
        gameplay::UserProfileManager& user,
        gameplay::GameProfileManager& game) override;
};

}  // namespace services
