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

// ---- Records as they were, with the names that they had

struct OldTournament {
    void Fields(Visitor& visit) { VISIT(Id); }
    std::string Id;
};

struct OldResources {
    void Fields(Visitor& visit) { visit("Resources", Resources); }
    std::vector<std::string> Resources;
};

struct OldRequest {
    void Fields(Visitor& visit) {
        visit("timezone", TimeZone);
        visit("score_group", ScoreGroup);
        VISIT(ServerState);
    }
    std::int32_t TimeZone = 0, ScoreGroup = -1;
    std::string ServerState;
};

/// An award's number as a text. 0 for all else.
std::uint32_t AwardNumber(const std::string& text) {
    std::uint32_t number = 0;
    (void)engine::ParseWhole(text, number);
    return number;
}

struct OldTrophy {
    void Fields(Visitor& visit) {
        VISIT(Award);
        visit("type", New.Type);
        visit("medal", New.Medal);
        visit("max_place", New.MaxPlace);
    }
    std::string Award;
    TournamentsResponseTournamentTrophyData New;
};

struct OldInfo {
    void Fields(Visitor& visit) {
        visit("name", New.Name);
        visit("wharf", New.Wharf);
        visit("is_silent", New.IsSilent);
        visit("start_time", New.StartTime);
        visit("end_time", New.EndTime);
        VISIT(Trophies);
    }
    std::vector<OldTrophy> Trophies;
    TournamentsResponseTournamentInfoData New;
};

struct OldRow {
    void Fields(Visitor& visit) {
        visit("u", New.Name);
        visit("p", New.IsPlayer);
        visit("ms", New.BestLevel);
        visit("mt", New.BestSince);
        visit("ts", New.Sum);
        visit("tt", New.SumSince);
    }
    TournamentsResponseTournamentLeaderboardData New;
};

struct OldMedal {
    void Fields(Visitor& visit) {
        visit("trophy", New.Trophy);
        VISIT(Award);
        visit("type", New.Type);
        visit("medal", New.Medal);
        visit("is_silent", New.IsSilent);
        visit("claimed_at", New.ClaimedAt);
    }
    std::string Award;
    TournamentsResponseTournamentAchievementData New;
};

struct OldTournamentReply {
    void Fields(Visitor& visit) {
        visit("uuid", New.Uuid);
        visit("status", New.Status);
        visit("games_left", New.GamesLeft);
        visit("timezone", New.TimeZone);
        visit("score_group", New.ScoreGroup);
        VISIT(Info, Scores);
        visit("achievements", Medals);
    }
    std::optional<OldInfo> Info;
    std::vector<OldRow> Scores;
    std::vector<OldMedal> Medals;
    TournamentsResponseTournamentData New;

    TournamentsResponseTournamentData Convert(bool hasMaxScore) const {
        auto converted = New;
        if (Info) {
            auto info = Info->New;
            info.HasMaxScore = hasMaxScore;
            for (const OldTrophy& trophy : Info->Trophies) {
                info.Trophies.push_back(trophy.New);
                info.Trophies.back().AwardResourceId = AwardNumber(trophy.Award);
            }
            converted.Info = std::move(info);
        }
        for (const OldRow& row : Scores) converted.Scores.push_back(row.New);
        for (const OldMedal& medal : Medals) {
            converted.Achievements.push_back(medal.New);
            converted.Achievements.back().Award = AwardNumber(medal.Award);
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

/// A won level in either of two forms: time and score were texts once.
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

// ---- Taking them over

/// A file of the module for this one change.
template <class Record, class Change>
void Edit(core::LocalStorage& storage, const char* file, Change change) {
    SavedRecord<Record> record(storage, ModuleFolder, file);
    change(*record);
    record.SaveLater();
}

void TakeOverValues(core::LocalStorage& storage, core::IDataProvider& values) {
    core::OldData old(storage);
    const auto take = [&]<class T>(const char* key, auto use) {
        if (const auto value = old.Value<T>(values, key)) use(*value);
    };
    take.operator()<std::string>("TournamentsUserToken", [&](const std::string& token) {
        if (!token.empty()) {
            Edit<UserTokenData>(storage, "user_token", [&](auto& user) { user.Value = token; });
        }
    });
    take.operator()<OldTournament>("TournamentsTournament", [&](const OldTournament& tournament) {
        if (!tournament.Id.empty()) {
            Edit<TournamentInfoData>(
                storage, "tournament_info", [&](auto& info) { info.Id = tournament.Id; });
        }
    });
    Edit<TournamentsUiData>(storage, "ui_data", [&](TournamentsUiData& ui) {
        take.operator()<bool>(
            "TournamentsTutorialShown", [&](bool isShown) { ui.IsTutorialShown = isShown; });
        take.operator()<bool>("TournamentsBannerShown", [&](bool isShown) { ui.IsBannerShown = isShown; });
    });
    Edit<CachedResourcesData>(storage, "cached_resources", [&](CachedResourcesData& cached) {
        take.operator()<std::string>(
            "TournamentsAppVersion", [&](const std::string& version) { cached.CachedAppVersion = version; });
        take.operator()<OldResources>("TournamentsCachedResources",
            [&](const OldResources& resources) { cached.CachedResources = resources.Resources; });
    });
    take.operator()<OldRequest>("TournamentsSingleRequestInfo", [&](const OldRequest& request) {
        Edit<LastRequestData>(storage, "last_request", [&](LastRequestData& last) {
            last = {request.TimeZone, request.ScoreGroup, request.ServerState};
        });
    });
    take.operator()<OldReply>("TournamentsSingleRequest", [&](const OldReply& reply) {
        Edit<TournamentsResponseData>(
            storage, "tournaments_response", [&](auto& response) { response = reply.Convert(); });
    });
    SavedRecord<TournamentsMigrationData> migration(storage, ModuleFolder, "migration_data");
    take.operator()<std::string>("TournamentsSavedGameResults", [&](const std::string& text) {
        if (migration->AreGamesMigrated) return;
        TournamentsSavedGameResultsData levels;
        for (const OldLevel& level : ReadLevels(text)) {
            if (const auto converted = level.Convert(); converted.IsValid()) {
                levels.GameResults.push_back(converted);
            }
        }
        if (levels.GameResults.empty()) return;
        Edit<TournamentsSavedGameResultsData>(
            storage, "saved_game_results", [&](auto& saved) { saved = levels; });
    });
    take.operator()<bool>("TournamentGamesMigratedKey", [](bool) {});
    *migration = {.AreGamesMigrated = true, .IsDataMigratedToLocalStorage = true};
    migration.SaveLater();
}

/// Version 2.1 gave tournaments a second board, and the server has to be asked for those begun before it.
void Upgrade(core::LocalStorage& storage) {
    SavedRecord<CommonPersistentData> common(storage, ModuleFolder, "persistent_data");
    if (common->ModuleVersion == ModuleVersion) return;
    const auto saved = core::Version::Parse(common->ModuleVersion);
    const bool isFrom21 =
        saved && saved->Major() == 2 && saved->Minor() == 1 && *saved < core::Version(2, 1, 8);
    if (common->ModuleVersion.empty() || isFrom21) {
        SavedRecord<LastRequestData> last(storage, ModuleFolder, "last_request");
        if (last.IsOnDisk()) {
            last->ServerState.clear();
            last.SaveLater();
            common->ShouldUpgradeEvent = true;
        }
        SavedRecord<TournamentsResponseData> reply(storage, ModuleFolder, "tournaments_response");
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
    const SavedRecord<TournamentsMigrationData> migration(storage, ModuleFolder, "migration_data");
    if (!migration->IsDataMigratedToLocalStorage) TakeOverValues(storage, _values);
    Upgrade(storage);
}

}  // namespace tournaments
