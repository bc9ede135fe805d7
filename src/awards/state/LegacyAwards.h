#pragma once

#include "awards/server/AwardRecords.h"
#include "core/data/StoredPrefsDataProvider.h"
#include "core/storage/LocalStorage.h"

#include <cstdint>
#include <string>
#include <vector>

namespace awards {

class AwardsManager;

/// Awards as older games kept them, those before 2.0.0, under names of their own.
struct AwardsManagerData {
    struct Award {
        std::string Id;
        std::int32_t State = 0;              // as AwardState
        std::int64_t ReceivedTimestamp = 0;  // digits, see core::FromSecondsPrecision
        bool IsWatched = false;
        std::uint32_t AwardId = 0;  // once the server has said it
        bool IsMigrated = false;
        std::int32_t RequiredValue = 0, CurrentValue = 0, Month = 0, Year = 0;  // of a cup
        void Fields(engine::Visitor& visit);
    };
    std::string VersionStr;
    std::vector<Award> MedalsChallenges, MedalsEvents;
    std::int32_t Options = 0;
    void Fields(engine::Visitor& visit);
};

/// Takes them over, once the server has told their numbers.
class LegacyAwards final : public engine::Tracked {
public:
    LegacyAwards(core::LocalStorage& storage, AwardsManager& manager);

    /// Names whose numbers must be asked for. Without any, all is done.
    std::vector<std::string> Unresolved() const;
    /// Moves those that have a number now. Those that the server doesn't know wait for the next run.
    void Move(const std::vector<AwardsMigrationResponseAwardModel>& numbers = {});

private:
    core::LocalStorage& _storage;
    AwardsManager& _manager;
    core::StoredPrefsDataProvider _values;
    AwardsManagerData _old;
};

}  // namespace awards
