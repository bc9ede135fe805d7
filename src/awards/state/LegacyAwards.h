#pragma once

#include "awards/server/AwardRecords.h"
#include "core/data/StoredPrefsDataProvider.h"
#include "core/storage/LocalStorage.h"

#include <cstdint>
#include <string>
#include <vector>

namespace awards {

class AwardsManager;

/// Awards as games before 2.0.0 stored them, with names instead of numbers.
struct AwardsManagerData {
    struct Award {
        std::string Id;
        std::int32_t State = 0;              // a value of AwardState
        std::int64_t ReceivedTimestamp = 0;  // see core::FromSecondsPrecision
        bool IsWatched = false;
        std::uint32_t AwardId = 0;  // the award's number; 0 until the server has sent it
        bool IsMigrated = false;
        std::int32_t RequiredValue = 0, CurrentValue = 0, Month = 0, Year = 0;  // only for cups
        void Fields(engine::Visitor& visit);
    };
    std::string VersionStr;
    std::vector<Award> MedalsChallenges, MedalsEvents;
    std::int32_t Options = 0;
    void Fields(engine::Visitor& visit);
};

/// Takes over awards of older games, when the server has sent their numbers.
class LegacyAwards final : public engine::Tracked {
public:
    LegacyAwards(core::LocalStorage& storage, AwardsManager& manager);

    /// The names of awards whose numbers the game must still ask the server for.
    std::vector<std::string> Unresolved() const;
    /// Takes over awards that have a number. If the server doesn't know an award's name, the game asks for it
    /// again after its next start.
    void Move(const std::vector<AwardsMigrationResponseAwardModel>& numbers = {});

private:
    core::LocalStorage& _storage;
    AwardsManager& _manager;
    core::StoredPrefsDataProvider _values;
    AwardsManagerData _old;
};

}  // namespace awards
