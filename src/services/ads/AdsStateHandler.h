#pragma once

#include "core/container/VInitializeBase.h"

#include <cstdint>

namespace gameplay {
class GameProfileManager;
class UserProfileManager;
}  // namespace gameplay
namespace platform {
class IAdsManager;
}

namespace services {

/// Tells the ads what the player's profile says: whether there are any, and how many levels were begun.
class AdsStateHandler final : public core::VInitializeBase {
public:
    using Dependencies =
        core::DependsOn<platform::IAdsManager, gameplay::UserProfileManager, gameplay::GameProfileManager>;

private:
    void OnInitialize() override;
    void SetAreAdsEnabled(bool areEnabled);
    void SetLevelAttempts(std::uint32_t total);

    platform::IAdsManager* _ads = nullptr;  // the project context owns it
};

}  // namespace services
