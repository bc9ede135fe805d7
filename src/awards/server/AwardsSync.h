#pragma once

#include "awards/server/AwardsServer.h"
#include "awards/state/LegacyAwards.h"
#include "engine/run/Routine.h"

namespace awards {

/// Exchanges awards with the player's profile. Once after each start of the game, it takes over awards of
/// older games, asks for awards from other devices, and sends those that the profile doesn't have yet. New
/// awards are sent at once. If that fails, they are sent with the next ones or after the next start, and cups
/// also when the daily levels are updated.
class AwardsSync final : public engine::Tracked {
public:
    AwardsSync(core::LocalStorage& storage, AwardsManager& manager, AwardsServer& server);

private:
    engine::Routine TakeOver();
    void PostNews();
    engine::Routine Post();

    AwardsManager& _manager;
    AwardsServer& _server;
    LegacyAwards _legacy;
    engine::RoutineHandle _posting;
    bool _hasMore = false;  // there are newer awards than those that are being sent
};

}  // namespace awards
