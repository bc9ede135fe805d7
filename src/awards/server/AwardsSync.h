#pragma once

#include "awards/server/AwardsServer.h"
#include "awards/state/LegacyAwards.h"
#include "engine/base/Date.h"
#include "engine/base/Event.h"
#include "engine/run/Routine.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace awards {

/// Exchanges awards with the player's profile. Once after each start of the game, it takes over awards of
/// older games, asks for awards from other devices, and sends those that the profile doesn't have yet. New
/// awards are sent at once. If that fails, they are sent with the next ones or after the next start, and cups
/// also when the daily levels are updated.
class AwardsSync final : public engine::Tracked {
public:
    AwardsSync(core::LocalStorage& storage,
        AwardsManager& manager,
        AwardsServer& server,
        std::shared_ptr<core::IDataProvider> values);

    /// Gives the player awards of events that an older game knew by name. The server is asked for their
    /// numbers, after the next start of the game if it can't be reached. The player has seen them already.
    void MigrateSyncEventAwardsData(const std::vector<AwardEvent>& awards);
    /// The same for names with the time at which the player got each award.
    void MigrateSyncEventAwardsData(const std::map<std::string, engine::Date>& awards);

    /// Whether awards of older games were taken over in this run, if there were any. The awards from other
    /// devices may still be missing.
    bool DataActualized() const { return _isTakenOver; }
    engine::Event<> OnDataActualized;

private:
    engine::Routine Begin();
    engine::Routine TakeOver();
    void PostNews();
    engine::Routine Post();

    AwardsManager& _manager;
    AwardsServer& _server;
    LegacyAwards _legacy;
    engine::RoutineHandle _takingOver, _posting;
    bool _hasOlder = true;  // there may be awards of older games whose numbers weren't asked for
    bool _isTakenOver = false;
    bool _hasMore = false;  // there are newer awards than those that are being sent
};

}  // namespace awards
