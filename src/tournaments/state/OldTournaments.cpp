#include "tournaments/state/OldTournaments.h"

#include "core/data/Version.h"
#include "core/storage/OldData.h"
#include "core/storage/SavedRecord.h"
#include "engine/data/Json.h"
#include "engine/data/ValueText.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/reports/TournamentReports.h"

#include <charconv>

namespace tournaments {

namespace {

using core::SavedRecord;
using engine::Visitor;

// ---- The records of older games, with the names of their fields

struct OldTournament : TournamentInfoData {
    void Fields(Visitor& visit) { VISIT(Id); }
};

struct OldResources {
    void Fields(Visitor& visit) { visit("Resources", Resources); }
    std::vector<std::string> Resources;
};

struct OldRequest : LastRequestData {
    void Fields(Visitor& visit) {
        visit("timezone", TimeZone);
        visit("score_group", ScoreGroup);
        VISIT(ServerState);
    }
};

/// The number of an award, from a text. 0 for any other text.
std::uint32_t AwardNumber(const std::string& text) {
    std::uint32_t number = 0;
    (void)engine::ParseWhole(text, number);
    return number;
}

struct OldTrophy : TournamentsResponseTournamentTrophyData {
    void Fields(Visitor& visit) {
        VISIT(Award, Type, Medal);
        visit("max_place", MaxPlace);
    }
    std::string Award;
};

struct OldInfo : TournamentsResponseTournamentInfoData {
    void Fields(Visitor& visit) {
        VISIT(Name, Wharf);
        visit("is_silent", IsSilent);
        visit("start_time", StartTime);
        visit("end_time", EndTime);
        visit("trophies", OldTrophies);
    }
    std::vector<OldTrophy> OldTrophies;
};

struct OldRow : TournamentsResponseTournamentLeaderboardData {
    void Fields(Visitor& visit) {
        visit("u", Name);
        visit("p", IsPlayer);
        visit("ms", BestLevel);
        visit("mt", BestSince);
        visit("ts", Sum);
        visit("tt", SumSince);
    }
};

struct OldMedal : TournamentsResponseTournamentAchievementData {
    void Fields(Visitor& visit) {
        VISIT(Trophy, Type, Medal);
        visit("award", OldAward);
        visit("is_silent", IsSilent);
        visit("claimed_at", ClaimedAt);
    }
    std::string OldAward;
};

struct OldTournamentReply : TournamentsResponseTournamentData {
    void Fields(Visitor& visit) {
        VISIT(Uuid, Status);
        visit("games_left", GamesLeft);
        visit("timezone", TimeZone);
        visit("score_group", ScoreGroup);
        visit("info", OldInfo);
        visit("scores", Rows);
        visit("achievements", Medals);
    }
    std::optional<tournaments::OldInfo> OldInfo;
    std::vector<OldRow> Rows;
    std::vector<OldMedal> Medals;

    TournamentsResponseTournamentData Convert(bool hasMaxScore) const {
        TournamentsResponseTournamentData converted = *this;
        if (OldInfo) {
            TournamentsResponseTournamentInfoData& info = converted.Info.emplace(*OldInfo);
            info.HasMaxScore = hasMaxScore;
            for (const OldTrophy& trophy : OldInfo->OldTrophies) {
                info.Trophies.emplace_back(trophy).AwardResourceId = AwardNumber(trophy.Award);
            }
        }
        converted.Scores.assign(Rows.begin(), Rows.end());
        for (const OldMedal& medal : Medals) {
            converted.Achievements.emplace_back(medal).Award = AwardNumber(medal.OldAward);
        }
        return converted;
    }
};

struct OldApplication {
    void Fields(Visitor& visit) { visit("has_max_score", HasMaxScore); }
    bool HasMaxScore = false;
};

struct OldReply {
    void Fields(Visitor& visit) {
        VISIT(Application, Tournament);
        visit("tournament_result", Result);
    }
    OldApplication Application;
    std::optional<OldTournamentReply> Tournament, Result;

    TournamentsResponseData Convert() const {
        TournamentsResponseData reply;
        const bool hasMaxScore = Application.HasMaxScore;
        if (Tournament) reply.Running = Tournament->Convert(hasMaxScore);
        if (Result) reply.Result = Result->Convert(hasMaxScore);
        return reply;
    }
};

/// A won level in one of two forms: time and score were texts in older games.
struct OldLevel {
    struct Game {
        void Fields(Visitor& visit) { VISIT(Time, Score); }
        std::int64_t Time = 0;
        std::int32_t Score = -1;
    };
    struct Outcome {
        void Fields(Visitor& visit) {
            visit("RequestInfo", Texts);
            visit("GameInfo", Numbers);
            VISIT(HasServerTimeStamp);
        }
        std::map<std::string, std::string, std::less<>> Texts;
        Game Numbers;
        bool HasServerTimeStamp = false;
    };
    void Fields(Visitor& visit) {
        visit("ResultId", ResultId);
        visit("Token", Token);
        visit("Result", Result);
    }
    std::int64_t ResultId = 0;
    std::string Token;
    Outcome Result;

    TournamentsSavedGameResultData Convert() const {
        Game game = Result.Numbers;
        const auto read = [this](const char* key, auto& number) {
            const auto text = Result.Texts.find(key);
            if (text == Result.Texts.end()) return;
            const char* end = text->second.data() + text->second.size();
            if (std::from_chars(text->second.data(), end, number).ptr != end) number = -1;
        };
        read("time", game.Time);
        read("score", game.Score);
        return {ResultId, Token, {{game.Time, game.Score}, Result.HasServerTimeStamp}};
    }
};

struct OldLevels {
    void Fields(Visitor& visit) { visit("Results", Results); }
    std::vector<OldLevel> Results;
};

std::vector<OldLevel> ReadLevels(const std::string& text) {
    if (auto first = engine::FromJson<OldLevels>(text)) return std::move(first->Results);
    auto second = engine::FromJson<std::vector<OldLevel>>(text);
    if (second) return std::move(*second);
    Failures.Report("tournaments_migration",
        core::HandledExceptionReason::invalid_value,
        "TournamentsSavedGameResult",
        "Could not restore saved games from model v1. Exception " + second.Fault());
    return {};
}

// ---- Taking over the old records

template <class Record>
SavedRecord<Record> Open(core::LocalStorage& storage, const char* file) {
    return {storage, ModuleFolder, file};
}

template <class Record>
void Save(core::LocalStorage& storage, const char* file, Record record) {
    auto saved = Open<Record>(storage, file);
    *saved = std::move(record);
    saved.SaveLater();
}

void TakeOverValues(core::LocalStorage& storage, core::IDataProvider& values) {
    core::OldData old(storage);
    const auto take = [&]<class T>(const char* key, T& to) {
        auto value = old.Value<T>(values, key);
        if (value) to = std::move(*value);
        return value.has_value();
    };
    UserTokenData user;
    take("TournamentsUserToken", user.Value);
    if (!user.Value.empty()) Save(storage, "user_token", user);

    OldTournament tournament;
    take("TournamentsTournament", tournament);
    if (!tournament.Id.empty()) Save<TournamentInfoData>(storage, "tournament_info", tournament);

    auto ui = Open<TournamentsUiData>(storage, "ui_data");
    take("TournamentsTutorialShown", ui->IsTutorialShown);
    take("TournamentsBannerShown", ui->IsBannerShown);
    ui.SaveLater();

    auto cached = Open<CachedResourcesData>(storage, "cached_resources");
    take("TournamentsAppVersion", cached->CachedAppVersion);
    if (OldResources resources; take("TournamentsCachedResources", resources)) {
        cached->CachedResources = std::move(resources.Resources);
    }
    cached.SaveLater();

    OldRequest request;
    if (take("TournamentsSingleRequestInfo", request))
        Save<LastRequestData>(storage, "last_request", request);
    OldReply reply;
    if (take("TournamentsSingleRequest", reply)) Save(storage, "tournaments_response", reply.Convert());

    auto migration = Open<TournamentsMigrationData>(storage, "migration_data");
    std::string text;
    if (take("TournamentsSavedGameResults", text) && !migration->AreGamesMigrated) {
        TournamentsSavedGameResultsData levels;
        for (const OldLevel& level : ReadLevels(text)) {
            if (const auto converted = level.Convert(); converted.IsValid()) {
                levels.GameResults.push_back(converted);
            }
        }
        if (!levels.GameResults.empty()) Save(storage, "saved_game_results", std::move(levels));
    }
    bool hadGames = false;
    take("TournamentGamesMigratedKey", hadGames);  // nobody needs this value any more: `take` deletes it
    *migration = {.AreGamesMigrated = true, .IsDataMigratedToLocalStorage = true};
    migration.SaveLater();
}

/// Version 2.1 gave tournaments a second board. For tournaments that began before it, the server has to be
/// asked.
void Upgrade(core::LocalStorage& storage) {
    auto common = Open<CommonPersistentData>(storage, "persistent_data");
    // Games before 2.1 had no such file. A damaged one has no version either, but isn't older.
    const bool isBefore21 = !common.IsOnDisk();
    if (common->ModuleVersion == ModuleVersion) return;
    const auto saved = core::Version::Parse(common->ModuleVersion);
    const bool isFrom21 =
        saved && saved->Major() == 2 && saved->Minor() == 1 && *saved < core::Version(2, 1, 8);
    if (isBefore21 || isFrom21) {
        auto last = Open<LastRequestData>(storage, "last_request");
        if (last.IsOnDisk()) {
            last->ServerState.clear();
            last.SaveLater();
            common->ShouldUpgradeEvent = true;
        }
        auto reply = Open<TournamentsResponseData>(storage, "tournaments_response");
        if (reply.IsOnDisk()) {
            for (auto* tournament : {&reply->Running, &reply->Result}) {
                if (*tournament && (*tournament)->Info) (*tournament)->Info->HasTotalScore = true;
            }
            reply.SaveLater();
        }
    }
    common->ModuleVersion = ModuleVersion;
    common.SaveLater();
}

}  // namespace

OldTournaments::OldTournaments(core::LocalStorage& storage) {
    const core::Deed all(storage);
    const auto migration = Open<TournamentsMigrationData>(storage, "migration_data");
    if (!migration->IsDataMigratedToLocalStorage) TakeOverValues(storage, _values);
    Upgrade(storage);
}

void MigrateToTournamentsModule(GameTournaments game, core::LocalStorage& storage) {
    const core::Deed all(storage);
    std::erase_if(game.SavedGames.GameResults, [](const auto& level) { return !level.IsValid(); });
    if (!game.SavedGames.GameResults.empty()) {
        Save(storage, "saved_game_results", std::move(game.SavedGames));
        auto migration = Open<TournamentsMigrationData>(storage, "migration_data");
        migration->AreGamesMigrated = true;
        migration.SaveLater();
    }
    if (game.SavedUserToken.empty()) return;
    Save<UserTokenData>(storage, "user_token", {game.SavedUserToken});
    auto ui = Open<TournamentsUiData>(storage, "ui_data");
    ui->IsTutorialShown = game.IsTutorialPopUpShown;
    ui.SaveLater();

    if (game.SavedTournament.empty()) return;
    Save<TournamentInfoData>(storage, "tournament_info", {game.SavedTournament});
    if (!game.SavedTournamentProgress) return;
    game.SavedTournamentProgress->TournamentId = game.SavedTournament;
    Save(storage, "events_progress", std::move(*game.SavedTournamentProgress));
}

}  // namespace tournaments
