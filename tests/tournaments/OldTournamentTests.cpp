#include "core/storage/SavedRecord.h"
#include "engine/debug/TestApp.h"
#include "tests/TempFolder.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/reports/TournamentReports.h"
#include "tournaments/state/OldTournaments.h"
#include "tournaments/state/Tournament.h"

#include <gtest/gtest.h>

namespace tournaments {
namespace {

struct OldGame : testing::Test {
    OldGame() : App({.Data = Folder.Path()}) {}
    template <class Record>
    core::SavedRecord<Record> File(const char* name) {
        return {Storage, ModuleFolder, name};
    }
    TempFolder Folder;
    engine::TestApp App;
    core::LocalStorage Storage;
    core::StoredPrefsDataProvider Values;
};

TEST_F(OldGame, WhatWasBegunThereGoesOn) {
    const std::map<std::string, std::string> values{
        {"TournamentsUserToken", "me"},
        {"TournamentsTournament", R"({"id": "summer"})"},
        {"TournamentsTutorialShown", "True"},
        {"TournamentsBannerShown", "True"},
        {"TournamentsCachedResources", R"({"Resources": ["sea"]})"},
        {"TournamentsSingleRequestInfo", R"({"timezone": 2, "score_group": 4, "serverState": "old"})"},
        {"TournamentsSingleRequest",
            R"({"application": {"has_max_score": true}, "tournament": {"uuid": "summer", "games_left": 0,
                "info": {"name": "Summer", "start_time": 10, "end_time": 20,
                    "trophies": [{"award": "77", "type": "total_score", "medal": "gold", "max_place": 1},
                                 {"award": "x7", "type": "total_score", "medal": "silver", "max_place": 2}]},
                "scores": [{"u": "Me", "p": true, "ts": 5, "tt": 12}]},
                "tournament_result": {"uuid": "spring", "achievements": [
                    {"trophy": "t", "award": "78", "type": "total_score", "medal": "silver", "claimed_at": 9}]}})"},
        {"TournamentsSavedGameResults",
            R"({"Results": [
                {"ResultId": 1, "Token": "me", "Result": {"RequestInfo": {"score": "12", "time": "11"}}},
                {"ResultId": 2, "Token": "me", "Result": {"RequestInfo": {"score": "12", "time": "0"}}},
                {"ResultId": 3, "Token": "", "Result": {"RequestInfo": {"score": "1", "time": "1"}}}]})"},
    };
    for (const auto& [key, value] : values) Values.SetValue(key, value);
    { const OldTournaments old(Storage); }

    EXPECT_EQ(File<UserTokenData>("user_token")->Value, "me");
    EXPECT_EQ(File<TournamentInfoData>("tournament_info")->Id, "summer");
    EXPECT_TRUE(File<TournamentsUiData>("ui_data")->IsTutorialShown);
    EXPECT_TRUE(File<TournamentsUiData>("ui_data")->IsBannerShown);
    EXPECT_EQ(
        File<CachedResourcesData>("cached_resources")->CachedResources, std::vector<std::string>{"sea"});
    const auto last = File<LastRequestData>("last_request");
    EXPECT_EQ(last->TimeZone, 2);
    EXPECT_EQ(last->ServerState, "") << "the server is asked anew";
    EXPECT_TRUE(File<CommonPersistentData>("persistent_data")->ShouldUpgradeEvent);

    const auto reply = File<TournamentsResponseData>("tournaments_response");
    ASSERT_TRUE(reply->Running);
    const auto& info = *reply->Running->Info;
    EXPECT_TRUE(info.HasMaxScore && info.HasTotalScore);
    EXPECT_TRUE(info.IsOnAt(19));
    EXPECT_EQ(info.Trophies[0].AwardResourceId, 77u);
    EXPECT_EQ(info.Trophies[1].AwardResourceId, 0u);
    EXPECT_EQ(reply->Running->Scores.front().Name, "Me");
    EXPECT_EQ(reply->Running->Scores.front().Sum, 5);
    ASSERT_TRUE(reply->Result);
    const auto medals = MedalsIn(*reply->Result);  // nobody has seen them yet
    ASSERT_EQ(medals.size(), 1u);
    EXPECT_EQ(medals[0].Award, 78u);
    EXPECT_EQ(medals[0].Medal, TrophyType::Silver);

    const auto levels = File<TournamentsSavedGameResultsData>("saved_game_results");
    ASSERT_EQ(levels->GameResults.size(), 1u);
    EXPECT_EQ(levels->GameResults.front().Result.GameInfo.Score, 12);
}

TEST_F(OldGame, ItIsTakenOverOnce) {
    const char* const level =
        R"([{"ResultId": 1, "Token": "me", "Result": {"GameInfo": {"time": 1, "score": 0}}}])";
    Values.SetValue("TournamentsSavedGameResults", std::string(level));
    {
        const OldTournaments old(Storage);
        Storage.Finish();
        App.Run(2);
    }
    EXPECT_FALSE(Values.HasKey("TournamentsSavedGameResults"));
    auto levels = File<TournamentsSavedGameResultsData>("saved_game_results");
    EXPECT_EQ(levels->GameResults.size(), 1u);
    levels.Remove();
    Values.SetValue("TournamentsSavedGameResults", std::string(level));  // killed before it was removed
    { const OldTournaments old(Storage); }
    EXPECT_TRUE(File<TournamentsSavedGameResultsData>("saved_game_results")->GameResults.empty());
}

TEST_F(OldGame, VersionsBeforeTheSecondBoardAreUpgraded) {
    const struct {
        const char* Version;
        bool IsUpgraded;
    } cases[] = {{nullptr, true},  // there was no such file
        {"2.1", true},
        {"2.1.7", true},
        {"2.1.8", false},
        {"2.0.5", false},
        {"2.6.0", false},
        {"", false}};  // the file is damaged
    for (const auto& [version, isUpgraded] : cases) {
        SCOPED_TRACE(version);
        if (version) {
            auto common = File<CommonPersistentData>("persistent_data");
            *common = {.ModuleVersion = version};
            common.SaveLater();
        }
        auto last = File<LastRequestData>("last_request");
        last->ServerState = "points";
        last.SaveLater();
        { const OldTournaments old(Storage); }
        EXPECT_EQ(File<LastRequestData>("last_request")->ServerState, isUpgraded ? "" : "points");
        EXPECT_EQ(File<CommonPersistentData>("persistent_data")->ShouldUpgradeEvent, isUpgraded);
        EXPECT_EQ(File<CommonPersistentData>("persistent_data")->ModuleVersion, "2.6.0");
    }
}

}  // namespace
}  // namespace tournaments
