#pragma once

#include "core/serializer/StoredForm.h"
#include "engine/base/EnumNames.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace awards {

/// The kind of an award: a month's cup of the daily challenge, or an award of an event or tournament.
enum class AwardType : std::int32_t { None = 0, Challenge = 1, Event = 2 };
engine::InCamelCase Names(AwardType);

enum class AwardState : std::int32_t { None = 0, Hidden = 1, Locked = 2, Wait = 3, Accepted = 4 };
engine::InCamelCase Names(AwardState);

/// The tabs with awards that the game shows.
enum class ActiveOptions : std::int32_t { None = 0, Challenges = 1, Events = 2, All = 3 };
engine::InCamelCase Names(ActiveOptions);

/// The metal of a medal. It also decides which crown the medal has. White is for the fourth place and below.
enum class MedalSubType : std::uint16_t { None = 0, Gold = 100, Silver = 200, Bronze = 300, White = 400 };
constexpr auto Names(MedalSubType) {
    return std::array{
        engine::Named{MedalSubType::None, "none"},
        engine::Named{MedalSubType::Gold, "gold"},
        engine::Named{MedalSubType::Silver, "silver"},
        engine::Named{MedalSubType::Bronze, "bronze"},
        engine::Named{MedalSubType::White, "white"},
    };
}

/// Keys of an award's additional values. These numbers are stored and sent to servers.
inline constexpr std::uint16_t CrownKey = 1, RankKey = 2;
using AwardParams = std::map<std::uint16_t, std::uint32_t>;

/// An award of the player. `Received` is in seconds since the start of 1970 on the player's clock, as in
/// `core::ToLocalSeconds`.
struct Award {
    std::uint32_t Id = 0;
    core::StoredEnum<AwardType> Kind = AwardType::None;
    core::StoredEnum<AwardState> State = AwardState::None;
    std::uint64_t Received = 0;
    bool IsWatched = false;       // the player has seen the award on its shelf
    bool IsSyncRequired = false;  // the player's profile hasn't confirmed the award yet

    // Only cups have these values.
    std::int32_t RequiredValue = 0;  // the number of days in the cup's month
    std::int32_t CurrentValue = 0;   // the number of days that the player has done
    bool IsComplete() const { return RequiredValue > 0 && CurrentValue == RequiredValue; }

    AwardParams AdditionalParams;  // only for awards that aren't cups
};

/// The file with the player's awards has two lists: one of cups, and one of other awards, with different
/// fields.
struct AwardChallengeModel : Award {};
struct AwardEventModel : Award {};

/// The player's awards, as the file "ModuleData" has them.
struct AwardsDataModel {
    std::string VersionStr;  // the version of the data, not of the game
    core::StoredEnum<ActiveOptions> Options = ActiveOptions::None;
    bool IsChallengesMigrated = false;
    bool IsEventsMigrated = false;
    bool IsDataMigratedFromLegacy = false;
    bool IsDataMigratedToAwardsApi = false;
    std::int32_t TotalUnwatched = 0;  // the last number of new awards that was reported to the game
    // The player's cups, in the order in which they were given. No cup is in the list twice.
    std::vector<AwardChallengeModel> ChallengeModels;
    std::vector<AwardEventModel> EventModels;
};

/// A player's awards, to be copied to another machine.
struct AwardsSyncData {
    // The time at which the player got each award, by the award's number.
    std::map<std::uint32_t, std::uint64_t> ChallengeAwardsDict, EventAwardsDict;
    std::map<std::uint32_t, AwardParams> EventAwardsParams;  // older versions of the game ignore this field
};

}  // namespace awards

template <>
inline constexpr auto core::StoredForm<awards::Award> = core::Record({},
    core::Stored(1, &awards::Award::Id),
    core::Stored(2, &awards::Award::Kind),
    core::Stored(3, &awards::Award::State),
    core::Stored(4, &awards::Award::Received),
    core::Stored(5, &awards::Award::IsWatched),
    core::Stored(6, &awards::Award::IsSyncRequired));
template <>
inline constexpr auto core::StoredForm<awards::AwardChallengeModel> = core::Record({.Class = 20},
    core::StoredForm<awards::Award>,
    core::Stored(7, &awards::AwardChallengeModel::RequiredValue),
    core::Stored(8, &awards::AwardChallengeModel::CurrentValue));
template <>
inline constexpr auto core::StoredForm<awards::AwardEventModel> = core::Record({.Class = 21},
    core::StoredForm<awards::Award>,
    core::Stored(7, &awards::AwardEventModel::AdditionalParams));
template <>
inline constexpr auto core::StoredForm<awards::AwardsDataModel> = core::Record(
    {.Container = 10, .Class = 1, .ReportsFaults = true},
    core::Stored(1, &awards::AwardsDataModel::VersionStr),
    core::Stored(2, &awards::AwardsDataModel::Options),
    core::Stored(3, &awards::AwardsDataModel::IsChallengesMigrated),
    core::Stored(4, &awards::AwardsDataModel::IsEventsMigrated),
    core::Stored(5, &awards::AwardsDataModel::IsDataMigratedFromLegacy),
    core::Stored(6, &awards::AwardsDataModel::IsDataMigratedToAwardsApi),
    core::Stored(7, &awards::AwardsDataModel::TotalUnwatched),
    core::Stored(8, &awards::AwardsDataModel::ChallengeModels),
    core::Stored(9, &awards::AwardsDataModel::EventModels));
template <>
inline constexpr auto core::StoredForm<awards::AwardsSyncData> = core::Record(
    {.Container = 11, .Class = 2, .ReportsFaults = true},
    core::Stored(1, &awards::AwardsSyncData::ChallengeAwardsDict),
    core::Stored(2, &awards::AwardsSyncData::EventAwardsDict),
    core::Stored(3, &awards::AwardsSyncData::EventAwardsParams));
