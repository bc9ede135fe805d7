#pragma once

#include "tournaments/records/Messages.h"

#include <map>

namespace tournaments {

// The module's saved data, with one record in each file. "tournaments_response" contains the server's
// TournamentsResponseData.

/// The file "persistent_data": the player's name in the standings, and what the module remembers from one
/// start to the next.
struct CommonPersistentData {
    std::string ModuleVersion;  // version of this module at the latest start
    // Whether the server must still be asked to upgrade a tournament that began in an older game.
    bool ShouldUpgradeEvent = false;
    std::string UserNickname;  // empty: the player has chosen no name
};

/// The file "cached_resources": the downloaded packages of tournaments.
struct CachedResourcesData {
    std::string CachedAppVersion;  // version of the game that downloaded the packages
    std::vector<std::string> CachedResources;
};

/// The file "last_request": values that the server already has.
struct LastRequestData {
    std::int32_t TimeZone = 0;  // see TournamentsRequestData
    std::int32_t ScoreGroup = -1;
    std::string ServerState;              // a text from the server that is sent back with the next request
    std::vector<std::int64_t> Delivered;  // the won levels that were sent last
};

/// The file "user_token": the player who has signed in.
struct UserTokenData {
    std::string Value;  // empty: no player has signed in
};

struct SavedGameInfoData {
    TournamentsRequestGameData GameInfo;
    bool HasServerTimeStamp = false;  // false: the time is that of the device's clock
};

struct TournamentsSavedGameResultData {
    std::int64_t ResultId = 0;  // the time of the win, in steps of 100 ns since the year 1; no two are equal
    std::string Token;          // the player who won the level; empty: no player had signed in yet
    SavedGameInfoData Result;

    bool IsValid() const { return !Token.empty() && ResultId >= 1 && Result.GameInfo.IsValid(); }
};

/// The file "saved_game_results": won levels that weren't sent to the server yet, in their order.
struct TournamentsSavedGameResultsData {
    std::vector<TournamentsSavedGameResultData> GameResults;
};

/// The file "ui_data": what the player has already seen of the feature.
struct TournamentsUiData {
    bool IsBannerShown = false;    // in any tournament
    bool IsTutorialShown = false;  // in any tournament
};

/// The file "events_progress": what the player has done and seen in one tournament.
struct TournamentsEventProgressData {
    // For each board the last seen place, from 0; -1: not seen yet.
    std::vector<std::int32_t> SeenPlayerRanks;
    std::vector<std::int32_t> SeenPlayerScores;  // for each board the last seen points
    bool VisitedTournamentScreen = false;
    bool VisitedLeaderboards = false;
    std::int32_t InitialGamesToCalibrate = 0;  // how many levels had to be won before the standings opened
    std::int32_t PendingScore = 0;             // points won since the present standings were made
    // Whether analytics were told that the player has standings, that the tournament is new, and its end.
    bool CalibrationEventSend = false;
    bool NewTournamentEventSend = false;
    bool FinishEventSend = false;
    std::map<std::string, std::string> CustomValues;  // most keys are an OncePerTournament
    std::string TournamentId;
};

/// The file "tournament_info": a tournament that began in an older game.
struct TournamentInfoData {
    std::string Id;  // the id of a tournament that began in an older game, until the server has answered
};

/// The file "migration_data": which data of older games were taken over.
struct TournamentsMigrationData {
    bool AreGamesMigrated = false;
    bool IsDataMigratedToLocalStorage = false;
};

/// The looks of boards and cards, as other builds and their tools exchange them. This game has them in its
/// `TournamentsSettings`, and no file of its own contains this record.
struct TournamentsEdmData {
    bool OverrideLeaderboardsSettings = false;
    bool HasTotalLeaderboard = false;
    bool HasMaxLeaderboard = false;
    bool OverrideEdmSettingsValues = false;
    bool UseStarIconForPlayerOnLeaderboard = false;
    bool UseStarIconOnWidget = false;
    std::string WidgetSecondRowTotalCustomKey;
    std::string WidgetSecondRowMaxCustomKey;
    std::string DefaultResourcesBundleName;
    bool IsNicknameChangeEnabled = false;
    bool IsRankOnBannerEnabled = false;
};

}  // namespace tournaments

template <>
inline constexpr auto core::StoredForm<tournaments::CommonPersistentData> = core::Record(
    {.Container = 1, .Class = 1, .ReportsFaults = true},
    core::Stored(1, &tournaments::CommonPersistentData::ModuleVersion),
    core::Stored(2, &tournaments::CommonPersistentData::ShouldUpgradeEvent),
    core::Stored(3, &tournaments::CommonPersistentData::UserNickname));
template <>
inline constexpr auto core::StoredForm<tournaments::CachedResourcesData> = core::Record(
    {.Container = 2, .Class = 2, .ReportsFaults = true},
    core::Stored(1, &tournaments::CachedResourcesData::CachedAppVersion),
    core::Stored(2, &tournaments::CachedResourcesData::CachedResources));
template <>
inline constexpr auto core::StoredForm<tournaments::LastRequestData> = core::Record(
    {.Container = 3, .Class = 3, .ReportsFaults = true},
    core::Stored(1, &tournaments::LastRequestData::TimeZone),
    core::Stored(2, &tournaments::LastRequestData::ScoreGroup),
    core::Stored(3, &tournaments::LastRequestData::ServerState),
    core::Stored(4, &tournaments::LastRequestData::Delivered));
template <>
inline constexpr auto core::StoredForm<tournaments::UserTokenData> = core::Record(
    {.Container = 4, .Class = 4, .ReportsFaults = true}, core::Stored(1, &tournaments::UserTokenData::Value));
template <>
inline constexpr auto core::StoredForm<tournaments::SavedGameInfoData> = core::Record(
    {.Container = 6, .Class = 6, .ReportsFaults = true},
    core::Stored(1, &tournaments::SavedGameInfoData::GameInfo),
    core::Stored(2, &tournaments::SavedGameInfoData::HasServerTimeStamp));
template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsSavedGameResultData> = core::Record(
    {.Class = 13},
    core::Stored(1, &tournaments::TournamentsSavedGameResultData::ResultId),
    core::Stored(2, &tournaments::TournamentsSavedGameResultData::Token),
    core::Stored(3, &tournaments::TournamentsSavedGameResultData::Result));
template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsSavedGameResultsData> = core::Record(
    {.Container = 7, .Class = 7, .ReportsFaults = true},
    core::Stored(1, &tournaments::TournamentsSavedGameResultsData::GameResults));
template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsUiData> = core::Record(
    {.Container = 8, .Class = 8, .ReportsFaults = true},
    core::Stored(1, &tournaments::TournamentsUiData::IsBannerShown),
    core::Stored(2, &tournaments::TournamentsUiData::IsTutorialShown));
template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsEventProgressData> = core::Record(
    {.Container = 18, .Class = 18, .ReportsFaults = true},
    core::Stored(1, &tournaments::TournamentsEventProgressData::SeenPlayerRanks),
    core::Stored(2, &tournaments::TournamentsEventProgressData::SeenPlayerScores),
    core::Stored(3, &tournaments::TournamentsEventProgressData::VisitedTournamentScreen),
    core::Stored(4, &tournaments::TournamentsEventProgressData::VisitedLeaderboards),
    core::Stored(5, &tournaments::TournamentsEventProgressData::InitialGamesToCalibrate),
    core::Stored(6, &tournaments::TournamentsEventProgressData::PendingScore),
    core::Stored(7, &tournaments::TournamentsEventProgressData::CalibrationEventSend),
    core::Stored(8, &tournaments::TournamentsEventProgressData::NewTournamentEventSend),
    core::Stored(9, &tournaments::TournamentsEventProgressData::FinishEventSend),
    core::Stored(10, &tournaments::TournamentsEventProgressData::CustomValues),
    core::Stored(11, &tournaments::TournamentsEventProgressData::TournamentId));
template <>
inline constexpr auto core::StoredForm<tournaments::TournamentInfoData> = core::Record(
    {.Container = 16, .Class = 16, .ReportsFaults = true},
    core::Stored(1, &tournaments::TournamentInfoData::Id));
template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsMigrationData> = core::Record(
    {.Container = 17, .Class = 17, .ReportsFaults = true},
    core::Stored(1, &tournaments::TournamentsMigrationData::AreGamesMigrated),
    core::Stored(2, &tournaments::TournamentsMigrationData::IsDataMigratedToLocalStorage));
template <>
inline constexpr auto core::StoredForm<tournaments::TournamentsEdmData> = core::Record(
    {.Container = 26, .Class = 26, .ReportsFaults = true},
    core::Stored(1, &tournaments::TournamentsEdmData::OverrideLeaderboardsSettings),
    core::Stored(2, &tournaments::TournamentsEdmData::HasTotalLeaderboard),
    core::Stored(3, &tournaments::TournamentsEdmData::HasMaxLeaderboard),
    core::Stored(4, &tournaments::TournamentsEdmData::OverrideEdmSettingsValues),
    core::Stored(5, &tournaments::TournamentsEdmData::UseStarIconForPlayerOnLeaderboard),
    core::Stored(6, &tournaments::TournamentsEdmData::UseStarIconOnWidget),
    core::Stored(7, &tournaments::TournamentsEdmData::WidgetSecondRowTotalCustomKey),
    core::Stored(8, &tournaments::TournamentsEdmData::WidgetSecondRowMaxCustomKey),
    core::Stored(9, &tournaments::TournamentsEdmData::DefaultResourcesBundleName),
    core::Stored(10, &tournaments::TournamentsEdmData::IsNicknameChangeEnabled),
    core::Stored(11, &tournaments::TournamentsEdmData::IsRankOnBannerEnabled));
