#pragma once

#include "awards/server/AwardRecords.h"
#include "core/data/IDataProvider.h"
#include "core/storage/LocalStorage.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace awards {

class AwardsManager;

/// Awards as games before 2.0.0 stored them, with names instead of numbers.
struct AwardsManagerData {
    struct Award {
        std::string Id;
        std::int32_t Type = 0;               // a value of AwardType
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

enum class AwardFrameType { None, Bronze, Silver, Gold, Wooden };
enum class AwardEventState { None, ComingSoon, Now, Collected };
enum class AwardEventType { None, LiveOps, Tournaments, Albums };

/// An award of an event or tournament, as older games described it. Features still tell their listeners in
/// this form which award the player got.
struct AwardEvent : AwardsManagerData::Award {
    bool IsPostcard = false;
    std::int64_t StartDateLong = 0, EndDateLong = 0;  // of the event
    std::int32_t EventId = 0;
    AwardFrameType FrameType = AwardFrameType::None;
    AwardEventState EventState = AwardEventState::None;
    AwardEventType EventType = AwardEventType::None;
};

/// Takes over awards of older games, when the server has sent their numbers.
class LegacyAwards final : public engine::Tracked {
public:
    /// `values` is the store in which older games kept their awards. Null: the engine's settings.
    LegacyAwards(
        core::LocalStorage& storage, AwardsManager& manager, std::shared_ptr<core::IDataProvider> values);

    /// The names of awards whose numbers the game must still ask the server for.
    std::vector<std::string> Unresolved() const;
    /// Whether `Move` has nothing to take over without further numbers.
    bool IsMoved() const;
    /// Takes over awards that have a number. `asked` are the names to which the server sent these numbers. If
    /// it doesn't know an award's name, the game asks for it again after its next start.
    void Move(const std::vector<std::string>& asked = {},
        const std::vector<AwardsMigrationResponseAwardModel>& numbers = {});
    /// Adds awards of events, to be taken over by the next `Move`. They count as seen. Returns false if all
    /// of their names are known already.
    bool Add(const std::vector<AwardEvent>& awards);

private:
    core::LocalStorage& _storage;
    AwardsManager& _manager;
    std::shared_ptr<core::IDataProvider> _values;
    AwardsManagerData _old;
};

}  // namespace awards
