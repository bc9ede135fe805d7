#pragma once

#include "awards/server/AwardsCatalog.h"
#include "awards/state/LegacyAwards.h"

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
    void Begin();  // once it is known who plays
    void Ask();
    void Post();

    core::LocalStorage& _storage;
    AwardsManager& _manager;
    AwardsServer& _server;
    core::SavedRecord<ServerMarks>& _marks;
    LegacyAwards _legacy;
    bool _isPosting = false;
    bool _hasMore = false;  // came while the last ones were on their way
};

}  // namespace awards
