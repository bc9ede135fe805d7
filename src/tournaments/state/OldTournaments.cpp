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
    static void Fields(OldTournament& self, Visitor& visit) { visit("id", self.Id); }
    std::string Id;
};

struct OldResources {
    static void Fields(OldResources& self, Visitor& visit) { visit("Resources", self.Resources); }
    std::vector<std::string> Resources;
};

struct OldRequest {
    static void Fields(OldRequest& self, Visitor& visit) {
        visit("timezone", self.TimeZone);
        visit("score_group", self.ScoreGroup);
        visit("serverState", self.ServerState);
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
    static void Fields(OldTrophy& self, Visitor& visit) {
        visit("award", self.Award);
        visit("type", self.New.Type);
        visit("medal", self.New.Medal);
        visit("max_place", self.New.MaxPlace);
    }
    std::string Award;
    TournamentsResponseTournamentTrophyData New;
};

struct OldInfo {
    static void Fields(OldInfo& self, Visitor& visit) {
        visit("name", self.New.Name);
        visit("wharf", self.New.Wharf);
        visit("is_silent", self.New.IsSilent);
        visit("start_time", self.New.StartTime);
        visit("end_time", self.New.EndTime);
        visit("trophies", self.Trophies);
    }
    std::vector<OldTrophy> Trophies;
    TournamentsResponseTournamentInfoData New;
};

struct OldRow {
    static void Fields(OldRow& self, Visitor& visit) {
        visit("u", self.New.Name);
        visit("p", self.New.IsPlayer);
        visit("ms", self.New.BestLevel);
        visit("mt", self.New.BestSince);
        visit("ts", self.New.Sum);
        visit("tt", self.New.SumSince);
    }
    TournamentsResponseTournamentLeaderboardData New;
};

struct OldMedal {
    static void Fields(OldMedal& self, Visitor& visit) {
        visit("trophy", self.New.Trophy);
        visit("award", self.Award);
        visit("type", self.New.Type);
        visit("medal", self.New.Medal);
        visit("is_silent", self.New.IsSilent);
        visit("claimed_at", self.New.ClaimedAt);
    }
    std::string Award;
    TournamentsResponseTournamentAchievementData New;
};

struct OldTournamentReply {
    static void Fields(OldTournamentReply& self, Visitor& visit) {
        visit("uuid", self.New.Uuid);
        visit("status", self.New.Status);
        visit("games_left", self.New.GamesLeft);
        visit("timezone", self.New.TimeZone);
        visit("score_group", self.New.ScoreGroup);
        visit("info", self.Info);
        visit("scores", self.Scores);
        visit("achievements", self.Medals);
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
    static void Fields(OldApplication& self, Visitor& visit) { visit("has_max_score", self.HasMaxScore); }
    bool HasMaxScore = false;
};

struct OldReply {
    static void Fields(OldReply& self, Visitor& visit) {
        visit("application", self.Application);
        visit("tournament", self.Tournament);
        visit("tournament_result", self.Result);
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
        static void Fields(Game& self, Visitor& visit) {
            visit("time", self.Time);
            visit("score", self.Score);
        }
        std::int64_t Time = 0;
        std::int32_t Score = -1;
    };
    struct Outcome {
        static void Fields(Outcome& self, Visitor& visit) {
            visit("RequestInfo", self.Texts);
            visit("GameInfo", self.Numbers);
            visit("hasServerTimeStamp", self.HasServerTimeStamp);
        }
        std::map<std::string, std::string, std::less<>> Texts;
        Game Numbers;
        bool HasServerTimeStamp = false;
    };
    static void Fields(OldLevel& self, Visitor& visit) {
        visit("ResultId", self.ResultId);
        visit("Token", self.Token);
        visit("Result", self.Result);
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
    static void Fields(OldLevels& self, Visitor& visit) { visit("Results", self.Results); }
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
