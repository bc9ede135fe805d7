#pragma once

#include "core/serializer/StoredForm.h"
#include "engine/base/EnumNames.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace tournaments {

// The messages between the game and the tournament server. Times are seconds since 1970, in UTC.

/// The points by which a board of the standings ranks players: all their points, or those of their best
/// level.
enum class LeaderboardType : std::int32_t { None, total_score, max_score };
constexpr auto Names(LeaderboardType) {
    return std::array{engine::Named{LeaderboardType::total_score, "total_score"},
        engine::Named{LeaderboardType::max_score, "max_score"}};
}

enum class TrophyType : std::int32_t { None, Gold, Silver, Bronze, Copper };
constexpr auto Names(TrophyType) {
    return std::array{engine::Named{TrophyType::Gold, "gold"},
        engine::Named{TrophyType::Silver, "silver"},
        engine::Named{TrophyType::Bronze, "bronze"},
        engine::Named{TrophyType::Copper, "copper"}};
}

/// The players who win an avatar.
enum class TournamentsAvatarGiveType : std::int32_t { None, FirstPlace, PrizePlace, MinScore };

/// These functions turn a name from a message into a member of an enum. Unknown names become `None`.
inline LeaderboardType BoardOf(std::string_view text) {
    return engine::FromName<LeaderboardType>(text).value_or(LeaderboardType::None);
}
inline TrophyType TrophyOf(std::string_view text) {
    return engine::FromName<TrophyType>(text).value_or(TrophyType::None);
}
constexpr bool IsGiveType(std::int32_t number) {
    return number >= 1 && number <= 3;
}

// ---- Messages to the server

/// A won level.
struct TournamentsRequestGameData {
    std::int64_t Time = 0;  // the time by the server's clock
    std::int32_t Score = 0;

    bool IsValid() const { return Time >= 1 && Score >= 0; }
};

struct TournamentsRequestData {
    /// Sent in place of a value that hasn't changed since an earlier request.
    static constexpr std::int32_t Unchanged = -100;

    std::int32_t TimeZone = 0;  // difference from UTC in whole hours, -12 to 12
    std::int32_t ScoreGroup = 0;
    std::vector<TournamentsRequestGameData> Games;
};

// ---- Messages from the server

/// A trophy that players can win.
struct TournamentsResponseTournamentTrophyData {
    std::uint32_t AwardResourceId = 0;
    std::string Type;   // a LeaderboardType
    std::string Medal;  // a TrophyType
    // The last place that wins this trophy, from 1; the next trophy is for the places after it.
    std::int32_t MaxPlace = 0;

    bool IsValid() const;
};

/// An avatar that players can win.
struct TournamentsResponseAvatarData {
    std::uint32_t Id = 0;
    std::string BoardType;
    std::int32_t MaxPlace = 0;
    std::int32_t MinScore = 0;
    std::int32_t GiveType = 0;

    bool IsValid() const;
};

struct TournamentsResponseTournamentInfoData {
    std::string Name;       // the end of the keys of its texts, such as "weekend"
    std::string Wharf;      // the name of its package; empty: the one in the settings
    bool IsSilent = false;  // counts won levels, but the player sees nothing of it
    std::int64_t StartTime = 0;
    std::int64_t EndTime = 0;
    bool HasMaxScore = false;
    std::vector<TournamentsResponseTournamentTrophyData> Trophies;
    std::vector<TournamentsResponseAvatarData> Avatars;
    bool HasTotalScore = false;

    /// Whether a level counts that was won at this time of the server's clock.
    bool IsOnAt(std::int64_t time) const { return StartTime < time && time < EndTime; }
    bool IsValid() const;
};

/// One player in the standings, with the values for both boards.
struct TournamentsResponseTournamentLeaderboardData {
    std::string Name;
    bool IsPlayer = false;
    std::int32_t BestLevel = 0;  // points of the best level
    std::int64_t BestSince = 0;
    std::int32_t Sum = 0;  // all points
    std::int64_t SumSince = 0;
    std::uint32_t AvatarId = 0;

    bool IsValid() const;
};

/// A medal that the player has won.
struct TournamentsResponseTournamentAchievementData {
    std::string Trophy;
    std::uint32_t Award = 0;
    std::string Type;
    std::string Medal;
    bool IsSilent = false;
    std::int64_t ClaimedAt = 0;

    bool IsValid() const;
};

/// An avatar that the player has won.
struct TournamentsResponseAchievementAvatarData {
    std::uint32_t Id = 0;
    std::string BoardType;
    std::int64_t ClaimedAt = 0;
    std::int32_t GiveType = 0;

    bool IsValid() const;
};

/// The server's data about one tournament.
struct TournamentsResponseTournamentData {
    std::string Uuid;
    std::string Status;          // "not.found" in a result: the server doesn't have this tournament any more
    std::int32_t GamesLeft = 0;  // levels to win until the player is in the standings
    std::int32_t TimeZone = 0;
    std::int32_t ScoreGroup = 0;
    // If one of these parts of the answer is empty, it hasn't changed since the last answer.
    core::AtMostOne<TournamentsResponseTournamentInfoData> Info;
    std::vector<TournamentsResponseTournamentLeaderboardData> Scores;
    std::vector<TournamentsResponseTournamentAchievementData> Achievements;
    std::vector<TournamentsResponseAchievementAvatarData> AchievedAvatars;

    bool IsValid() const;
};

/// An answer of the tournament server. The game stores what it knows from all answers in the same form.
struct TournamentsResponseData {
    core::AtMostOne<TournamentsResponseTournamentData> Running;
    core::AtMostOne<TournamentsResponseTournamentData> Result;  // the tournament that has ended

    /// The tournament that matters to the player now: the ended one until its result was seen.
    const TournamentsResponseTournamentData* Actual() const {
        return Result ? &*Result : Running ? &*Running : nullptr;
    }
    bool IsForceKill() const { return Result && Result->Status == "not.found"; }
    bool IsValid() const;
};

}  // namespace tournaments

template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsRequestGameData> = core::Record({.Class = 10},
    core::Stored(1, &tournaments::TournamentsRequestGameData::Time),
    core::Stored(2, &tournaments::TournamentsRequestGameData::Score));
template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsRequestData> = core::Record(
    {.Container = 22, .Class = 23, .ReportsFaults = true},
    core::Stored(1, &tournaments::TournamentsRequestData::TimeZone),
    core::Stored(2, &tournaments::TournamentsRequestData::ScoreGroup),
    core::StoredArray(3, &tournaments::TournamentsRequestData::Games));

template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsResponseTournamentTrophyData> = core::Record(
    {.Class = 11},
    core::Stored(1, &tournaments::TournamentsResponseTournamentTrophyData::AwardResourceId),
    core::Stored(2, &tournaments::TournamentsResponseTournamentTrophyData::Type),
    core::Stored(3, &tournaments::TournamentsResponseTournamentTrophyData::Medal),
    core::Stored(4, &tournaments::TournamentsResponseTournamentTrophyData::MaxPlace));
template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsResponseAvatarData> = core::Record(
    {.Class = 24},
    core::Stored(1, &tournaments::TournamentsResponseAvatarData::Id),
    core::Stored(2, &tournaments::TournamentsResponseAvatarData::BoardType),
    core::Stored(3, &tournaments::TournamentsResponseAvatarData::MaxPlace),
    core::Stored(4, &tournaments::TournamentsResponseAvatarData::MinScore),
    core::Stored(5, &tournaments::TournamentsResponseAvatarData::GiveType));
template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsResponseTournamentInfoData> = core::Record(
    {.Class = 14},
    core::Stored(1, &tournaments::TournamentsResponseTournamentInfoData::Name),
    core::Stored(2, &tournaments::TournamentsResponseTournamentInfoData::Wharf),
    core::Stored(3, &tournaments::TournamentsResponseTournamentInfoData::IsSilent),
    core::Stored(4, &tournaments::TournamentsResponseTournamentInfoData::StartTime),
    core::Stored(5, &tournaments::TournamentsResponseTournamentInfoData::EndTime),
    core::Stored(6, &tournaments::TournamentsResponseTournamentInfoData::HasMaxScore),
    core::StoredArray(7, &tournaments::TournamentsResponseTournamentInfoData::Trophies),
    core::StoredArray(8, &tournaments::TournamentsResponseTournamentInfoData::Avatars),
    core::Stored(9, &tournaments::TournamentsResponseTournamentInfoData::HasTotalScore));
template <>
inline constexpr auto
    core::StoredForm<tournaments::TournamentsResponseTournamentLeaderboardData> = core::Record({.Class = 15},
        core::Stored(1, &tournaments::TournamentsResponseTournamentLeaderboardData::Name),
        core::Stored(2, &tournaments::TournamentsResponseTournamentLeaderboardData::IsPlayer),
        core::Stored(3, &tournaments::TournamentsResponseTournamentLeaderboardData::BestLevel),
        core::Stored(4, &tournaments::TournamentsResponseTournamentLeaderboardData::BestSince),
        core::Stored(5, &tournaments::TournamentsResponseTournamentLeaderboardData::Sum),
        core::Stored(6, &tournaments::TournamentsResponseTournamentLeaderboardData::SumSince),
        core::Stored(7, &tournaments::TournamentsResponseTournamentLeaderboardData::AvatarId));
template <>
inline constexpr auto
    core::StoredForm<tournaments::TournamentsResponseTournamentAchievementData> = core::Record({.Class = 12},
        core::Stored(1, &tournaments::TournamentsResponseTournamentAchievementData::Trophy),
        core::Stored(2, &tournaments::TournamentsResponseTournamentAchievementData::Award),
        core::Stored(3, &tournaments::TournamentsResponseTournamentAchievementData::Type),
        core::Stored(4, &tournaments::TournamentsResponseTournamentAchievementData::Medal),
        core::Stored(5, &tournaments::TournamentsResponseTournamentAchievementData::IsSilent),
        core::Stored(6, &tournaments::TournamentsResponseTournamentAchievementData::ClaimedAt));
template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsResponseAchievementAvatarData> = core::Record(
    {.Class = 25},
    core::Stored(1, &tournaments::TournamentsResponseAchievementAvatarData::Id),
    core::Stored(2, &tournaments::TournamentsResponseAchievementAvatarData::BoardType),
    core::Stored(3, &tournaments::TournamentsResponseAchievementAvatarData::ClaimedAt),
    core::Stored(4, &tournaments::TournamentsResponseAchievementAvatarData::GiveType));
template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsResponseTournamentData> = core::Record(
    {.Container = 5, .Class = 5, .ReportsFaults = true},
    core::Stored(1, &tournaments::TournamentsResponseTournamentData::Uuid),
    core::Stored(2, &tournaments::TournamentsResponseTournamentData::Status),
    core::Stored(3, &tournaments::TournamentsResponseTournamentData::GamesLeft),
    core::Stored(4, &tournaments::TournamentsResponseTournamentData::TimeZone),
    core::Stored(5, &tournaments::TournamentsResponseTournamentData::ScoreGroup),
    core::StoredArray(6, &tournaments::TournamentsResponseTournamentData::Info),
    core::StoredArray(7, &tournaments::TournamentsResponseTournamentData::Scores),
    core::StoredArray(8, &tournaments::TournamentsResponseTournamentData::Achievements),
    core::StoredArray(9, &tournaments::TournamentsResponseTournamentData::AchievedAvatars));
template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsResponseData> = core::Record(
    {.Container = 9, .Class = 9, .ReportsFaults = true},
    core::StoredArray(1, &tournaments::TournamentsResponseData::Running),
    core::StoredArray(2, &tournaments::TournamentsResponseData::Result));
