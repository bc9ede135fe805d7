#pragma once

#include "awards/state/AwardsData.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace awards {

// Messages between the game and its two servers for awards. Fields have the servers' names.

// ---- The player's profile

/// An award of the player, as the game sends it and the profile confirms it.
struct UserClaimedAwardModel {
    std::uint32_t id = 0;
    std::uint64_t obtained_at = 0;
    AwardParams additional_params;
};
struct UserClaimedAwardsModel {
    std::vector<UserClaimedAwardModel> awards;
};

struct UserAwardsResponseAwardModel {
    std::uint32_t id = 0;
    std::string type;  // "dc" for a cup; all others are from events
    std::uint64_t obtained_at = 0;
    AwardParams additional_params;
};
struct UserAwardsResponseModel {
    std::vector<UserAwardsResponseAwardModel> awards;
    std::int64_t timestamp = 0;  // of this answer
};

// ---- The catalog

/// The kinds of awards, as servers write them. For a new one, see the module's README.
enum class AwardBackendType { liveops, tournaments, dc };
engine::AsWritten Names(AwardBackendType);  // servers write the kinds exactly like this

struct AwardsCatalogRequestModel {
    std::vector<std::string> ab;       // the player's test groups
    std::vector<std::string> content;  // always empty, which asks for all awards
};

struct AwardsCatalogAwardMetaModel {
    std::uint32_t award_id = 0;
    std::uint32_t set_id = 0;  // only the award with the highest weight in a set is shown; 0: no set
    std::int16_t weight = 0;
    std::string type;
    std::map<std::string, std::string> localization;  // "title": the award's title in the player's language
    std::map<std::string, std::string> uiParams;      // for a cup: "dc_month", "dc_year"

    bool Is(AwardBackendType which) const { return type == engine::NameOf(which); }
    /// The value of this parameter in `uiParams` as a number. -1 if it is missing or isn't a number.
    int Number(const std::string& param) const;
};
struct AwardsCatalogResponseAwardModel {
    std::string res;                 // the folder of the award's pictures on a content network
    std::vector<std::uint32_t> crc;  // checksums of the pictures "thumbnail" and "full_screen"
    std::uint8_t version = 0;        // the version of the pictures
    AwardsCatalogAwardMetaModel meta;

    std::uint32_t GetCrc(std::size_t index) const { return index < crc.size() ? crc[index] : 0; }
};
struct AwardsCatalogResponseModel {
    std::vector<std::string> cdn;
    std::vector<AwardsCatalogResponseAwardModel> content;
};

// ---- Numbers for awards of older games, which had only names

struct AwardsMigrationRequestModel {
    std::vector<std::string> legacy_awards_ids;
};
struct AwardsMigrationResponseAwardModel {
    std::uint32_t award_id = 0;
    std::string legacy_award_id;
};
struct AwardsMigrationResponseModel {
    std::vector<AwardsMigrationResponseAwardModel> awards;
};

}  // namespace awards

template <>
inline constexpr auto core::StoredForm<awards::AwardsCatalogRequestModel> = core::Record(
    {.Container = 1, .Class = 1, .ReportsFaults = true},
    core::StoredArray(1, &awards::AwardsCatalogRequestModel::ab),
    core::StoredArray(2, &awards::AwardsCatalogRequestModel::content));
template <>
inline constexpr auto core::StoredForm<awards::AwardsCatalogAwardMetaModel> = core::Record({.Class = 5},
    core::Stored(1, &awards::AwardsCatalogAwardMetaModel::award_id),
    core::Stored(2, &awards::AwardsCatalogAwardMetaModel::set_id),
    core::Stored(3, &awards::AwardsCatalogAwardMetaModel::weight),
    core::Stored(4, &awards::AwardsCatalogAwardMetaModel::type),
    core::Stored(5, &awards::AwardsCatalogAwardMetaModel::localization),
    core::Stored(6, &awards::AwardsCatalogAwardMetaModel::uiParams));
template <>
inline constexpr auto core::StoredForm<awards::AwardsCatalogResponseAwardModel> = core::Record({.Class = 4},
    core::Stored(1, &awards::AwardsCatalogResponseAwardModel::res),
    core::StoredArray(2, &awards::AwardsCatalogResponseAwardModel::crc),
    core::Stored(3, &awards::AwardsCatalogResponseAwardModel::version),
    core::Stored(4, &awards::AwardsCatalogResponseAwardModel::meta));
template <>
inline constexpr auto core::StoredForm<awards::AwardsCatalogResponseModel> = core::Record(
    {.Container = 2, .Class = 3, .ReportsFaults = true},
    core::StoredArray(1, &awards::AwardsCatalogResponseModel::cdn),
    core::StoredArray(2, &awards::AwardsCatalogResponseModel::content));
template <>
inline constexpr auto core::StoredForm<awards::UserAwardsResponseAwardModel> = core::Record({.Class = 9},
    core::Stored(1, &awards::UserAwardsResponseAwardModel::id),
    core::Stored(2, &awards::UserAwardsResponseAwardModel::type),
    core::Stored(3, &awards::UserAwardsResponseAwardModel::obtained_at),
    core::Stored(4, &awards::UserAwardsResponseAwardModel::additional_params));
template <>
inline constexpr auto core::StoredForm<awards::UserAwardsResponseModel> = core::Record(
    {.Container = 3, .Class = 6, .ReportsFaults = true},
    core::StoredArray(1, &awards::UserAwardsResponseModel::awards),
    core::Stored(2, &awards::UserAwardsResponseModel::timestamp));
template <>
inline constexpr auto core::StoredForm<awards::UserClaimedAwardModel> = core::Record({.Class = 11},
    core::Stored(1, &awards::UserClaimedAwardModel::id),
    core::Stored(2, &awards::UserClaimedAwardModel::obtained_at),
    core::Stored(3, &awards::UserClaimedAwardModel::additional_params));
template <>
inline constexpr auto core::StoredForm<awards::UserClaimedAwardsModel> = core::Record(
    {.Container = 4, .Class = 7, .ReportsFaults = true},
    core::StoredArray(1, &awards::UserClaimedAwardsModel::awards));
template <>
inline constexpr auto core::StoredForm<awards::AwardsMigrationRequestModel> = core::Record(
    {.Container = 6, .Class = 12, .ReportsFaults = true},
    core::StoredArray(1, &awards::AwardsMigrationRequestModel::legacy_awards_ids));
template <>
inline constexpr auto core::StoredForm<awards::AwardsMigrationResponseAwardModel> = core::Record(
    {.Class = 13},
    core::Stored(1, &awards::AwardsMigrationResponseAwardModel::award_id),
    core::Stored(2, &awards::AwardsMigrationResponseAwardModel::legacy_award_id));
template <>
inline constexpr auto core::StoredForm<awards::AwardsMigrationResponseModel> = core::Record(
    {.Container = 7, .Class = 14, .ReportsFaults = true},
    core::StoredArray(1, &awards::AwardsMigrationResponseModel::awards));
