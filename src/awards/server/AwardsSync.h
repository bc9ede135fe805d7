#pragma once

#include "awards/server/AwardsCatalog.h"
#include "awards/state/LegacyAwards.h"
#include "engine/run/Routine.h"

namespace awards {

/// Keeps the player's awards and their profile alike. Once a run it takes over what older games left, asks
/// for what was won on other devices, and hands over what the profile doesn't know yet. New awards follow at
/// once; what doesn't get through goes with the next ones, or in the next run.
class AwardsSync final : public engine::Tracked {
public:
    AwardsSync(core::LocalStorage& storage,
        AwardsManager& manager,
        AwardsServer& server,
        core::SavedRecord<ServerMarks>& marks);

private:
    engine::Routine TakeOver();
    void PostNews();
    engine::Routine Post();

    core::LocalStorage& _storage;
    AwardsManager& _manager;
    AwardsServer& _server;
    core::SavedRecord<ServerMarks>& _marks;
    LegacyAwards _legacy;
    engine::RoutineHandle _posting;
    bool _hasMore = false;  // than what is on its way
};

}  // namespace awards
