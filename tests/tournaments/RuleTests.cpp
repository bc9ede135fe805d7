#include "core/serializer/Records.h"
#include "engine/base/Singletons.h"
#include "engine/debug/TestApp.h"
#include "tests/TempFolder.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/reports/TournamentReports.h"
#include "tournaments/server/NextRequest.h"
#include "tournaments/state/LatestReply.h"
#include "tournaments/state/Tournament.h"
#include "tournaments/state/WonLevels.h"
#include "tournaments/ui/CalibrationText.h"

#include <gtest/gtest.h>

#include <limits>

namespace tournaments {
namespace {

using Texts = std::vector<std::string>;

// ---- What others know of us

TEST(TournamentRecords, HaveTheBytesThatServersAndOlderGamesKnow) {
    const auto bytes = [](const auto& record) {
        const std::string written = core::WriteRecord(record).ValueOr("");
        return std::vector<int>(written.begin(), written.end());
    };
    EXPECT_EQ(bytes(TournamentsUiData{.IsBannerShown = true}),
        (std::vector{
            1, 8, 0, 1, 0, 19, 0, 0, 0, 6, 0, 25, 0, 0, 0, 2, 0, 0, 0, 8, 2, 1, -56, 2, -56, 8, 1, 0}));
    const auto request = bytes(TournamentsRequestData{3, TournamentsRequestData::Unchanged, {{1, 50}}});
    EXPECT_EQ(request.size(), 57u);
    EXPECT_EQ(std::vector(request.begin() + 19, request.begin() + 35),
        (std::vector{23, 3, 1, -52, 2, -52, 3, -47, 10, 10, 2, 1, -50, 2, -52, 23}));
    EXPECT_EQ(bytes(TournamentsEventProgressData()).size(), 69u);
    constexpr int head = 19;
    EXPECT_EQ(bytes(TournamentsResponseData())[9], 116) << "length of the description";
    EXPECT_GT(bytes(TournamentsResponseData()).size(), 116u + head);
    const auto one = bytes(TournamentsResponseTournamentData()), looks = bytes(TournamentsEdmData());
    EXPECT_EQ(std::vector({one[1], one[9]}), (std::vector{5, 108}));
    EXPECT_EQ(std::vector({looks[1], looks[9]}), (std::vector{26, 24}));
}

// ---- The order on a board

TEST(TournamentBoard, WhoHadThePointsFirstIsAhead) {
    const std::vector<TournamentsResponseTournamentLeaderboardData> rows{
        {.Name = "nothing yet", .SumSince = 5},
        {.Name = "nothing either", .SumSince = 1},
        {.Name = "later", .BestLevel = 9, .Sum = 7, .SumSince = 20},
        {.Name = "me", .IsPlayer = true, .BestLevel = 3, .Sum = 7, .SumSince = 10},
        {.Name = "first", .BestLevel = 1, .Sum = 8, .SumSince = 30},
    };
    const auto order = [&](LeaderboardType type) {
        Texts names;
        for (const PlayerRowState& row : RankedBoard(type, rows).Rows) names.push_back(row.Name);
        return names;
    };
    EXPECT_EQ(order(LeaderboardType::total_score),
        (Texts{"first", "me", "later", "nothing yet", "nothing either"}));
    EXPECT_EQ(
        order(LeaderboardType::max_score), (Texts{"later", "me", "first", "nothing yet", "nothing either"}));
    EXPECT_EQ(RankedBoard(LeaderboardType::total_score, rows).PlayerRow, 1);
}

// ---- What players read who aren't on a board yet

TEST(TournamentCalibration, NothingOfItsTextIsLost) {
    const struct {
        const char* Text;
        Texts Parts;
    } cases[] = {
        {"Soon! <c_desc_h>2 levels to go</c_desc_h>", {"Soon! ", "2 levels to go", ""}},
        {"Win <c_desc_h>2 levels</c_desc_h> to enter", {"Win ", "2 levels", " to enter"}},
        {"<c_desc_h>2 levels</c_desc_h> to go", {"", "2 levels", " to go"}},
        {"2 levels to go", {"2 levels to go", "", ""}},
    };
    for (const auto& [text, parts] : cases) {
        const auto read = CalibrationText::Read(text);
        EXPECT_EQ((Texts{read.Before, read.Marked, read.After}), parts);
    }
}

// ---- What is won

TEST(TournamentPrizes, ComeOnceBoardByBoard) {
    const auto places = [](bool isPlayer, int points, int best) {
        return TournamentsResponseTournamentLeaderboardData{
            .Name = "x", .IsPlayer = isPlayer, .BestLevel = best, .Sum = points};
    };
    const TournamentsResponseTournamentData result{.Scores = {places(true, 5, 5), places(false, 9, 1)},
        .Achievements = {{"a", 7, "max_score", "gold"},
            {"b", 0, "total_score", "gold"},
            {"c", 6, "total_score", "silver"},
            {"d", 7, "max_score", "bronze"}},
        .AchievedAvatars = {{18, "max_score", 1, 1}, {17, "total_score", 1, 2}, {18, "total_score", 1, 1}}};
    std::vector<std::uint32_t> medals;
    for (const WonMedal& won : MedalsIn(result)) medals.push_back(won.Award);
    EXPECT_EQ(medals, (std::vector<std::uint32_t>{6, 7}));
    EXPECT_EQ(AvatarsIn(result), (std::vector<std::uint32_t>{17, 18}));
}

// ---- When the server is asked again

TEST(TournamentRequests, PausesGrowUntilThePlayerGivesAReason) {
    const struct {
        const char* Name;
        std::optional<int> Code;
        std::optional<int> Told;                   // seconds from now
        std::vector<std::pair<int, int>> Minutes;  // of each failure in a row; 0: not by itself
    } cases[] = {
        {"nobody can be reached", 0, {}, {{3, 5}, {10, 15}, {300, 359}, {0, 0}}},
        {"a gateway is down", 504, {}, {{3, 5}, {10, 15}}},
        {"nobody answers in time", {}, {}, {{360, 360}, {360, 360}}},
        {"it refuses and says when to come", 503, 1200, {{20, 20}, {20, 20}}},
        {"it refuses", 500, {}, {{300, 359}, {300, 359}}},
        {"it is somewhere else and says when to come", 302, 1200, {{0, 0}}},
    };
    const engine::Singletons singletons;
    constexpr std::int64_t now = 1'000'000;
    constexpr double usual = 6 * 3600;
    for (const auto& [name, code, told, minutes] : cases) {
        SCOPED_TRACE(name);
        NextRequest next;
        const auto moment = told ? std::optional<std::int64_t>(now + *told) : std::nullopt;
        const auto fail = [&, &code = code]() -> int {
            next.Told(moment, now, usual);
            return next.Failed(code, moment, now, "") ? static_cast<int>(next.Delay() / 60) : 0;
        };
        for (const auto& [from, to] : minutes) {
            const int waits = fail();
            EXPECT_TRUE(from <= waits && waits <= to) << waits << " minutes";
        }
        next.Succeeded();
        EXPECT_EQ(fail() > 0, minutes.front().second > 0);
    }
}

TEST(TournamentRequests, TheServerHearsWhatWentWrongLastTime) {
    const engine::Singletons singletons;
    NextRequest next;
    EXPECT_EQ(next.LastError(), "");
    (void)next.Failed(500, {}, 0, "No <b>database</b>, 3rd time!\r\nX-Evil: 1");
    EXPECT_EQ(next.LastError(), "500,No bdatabaseb 3rd timeXEvil 1");
    (void)next.Failed(504, {}, 0, "");
    EXPECT_EQ(next.LastError(), "504") << "not with the words of another error";
    next.Succeeded();
    EXPECT_EQ(next.LastError(), "");
}

// ---- Files

struct TournamentFiles : testing::Test {
    TournamentFiles() : App({.Data = Folder.Path()}) {}
    TempFolder Folder;
    engine::TestApp App;
    core::LocalStorage Storage;
};

TournamentsResponseTournamentData Told(const char* id, bool hasInfo = true) {
    TournamentsResponseTournamentData tournament{.Uuid = id, .GamesLeft = 2};
    if (hasInfo) {
        tournament.Info = TournamentsResponseTournamentInfoData{
            .Name = id, .StartTime = 1, .EndTime = 2, .Trophies = {{1, "total_score", "gold", 1}}};
    }
    return tournament;
}

TEST_F(TournamentFiles, ANewTournamentComesOnlyWithTheEndOfTheOldOne) {
    const auto killed = [] {
        TournamentsResponseTournamentData result{.Uuid = "a", .Status = "not.found"};
        return result;
    };
    auto nobody = Told("a");
    nobody.Scores = {{.Name = "somebody"}};
    const struct {
        const char* Name;
        TournamentsResponseData Reply;
        const char* Known;  // after it: result | running one
    } steps[] = {
        {"the first one", {{Told("a")}, {}}, "|a"},
        {"another one without the end", {{Told("b")}, {}}, "|a"},
        {"standings without the player", {{nobody}, {}}, "|a"},
        {"without what is known", {{Told("a", false)}, {}}, "|a"},
        {"the end of one that nobody knows", {{}, {Told("x")}}, "|a"},
        {"its end, and the next one", {{Told("b")}, {Told("a", false)}}, "a|b"},
        {"its end again", {{Told("b")}, {Told("a")}}, "a|b"},
        {"the server has lost it", {{Told("c")}, {killed()}}, "a|c"},
        {"nothing new", {}, "a|c"},
        {"it begins again", {{Told("c")}, {Told("c")}}, "c|c"},
        {"and ends again", {{Told("d")}, {Told("c")}}, "c|d"},
    };
    LatestReply latest(Storage);
    int unseen = 0;
    const engine::Tracked listener;
    latest.ResultReplaced.Add(listener, [&](const auto&) { ++unseen; });
    for (const auto& [name, reply, known] : steps) {
        SCOPED_TRACE(name);
        latest.Accept(reply);
        const std::string result = latest->Result ? latest->Result->Uuid : "";
        EXPECT_EQ(result + "|" + latest->Running->Uuid, known);
        EXPECT_TRUE(latest->Running->Info);
    }
    EXPECT_EQ(unseen, 3) << "the prizes of each end are still given, also of what the server has lost";
    EXPECT_EQ(LatestReply(Storage)->Running->Uuid, "d") << "it is kept";
}

/// The standings move the player's row from that place, so it must be one of theirs.
TEST_F(TournamentFiles, ADamagedPlaceIsStillOnTheBoard) {
    auto told = Told("a");
    told.Info->HasTotalScore = true;
    told.Scores = {{.Name = "first", .Sum = 2}, {.Name = "me", .IsPlayer = true, .Sum = 1}};
    constexpr int farthest = std::numeric_limits<int>::max();
    for (const auto& [saved, seen] : {std::pair(1, 2), {-1, 0}, {-5, 0}, {farthest, 2}}) {
        core::SavedRecord<TournamentsEventProgressData> progress(Storage, ModuleFolder, "events_progress");
        *progress = {.SeenPlayerRanks = {saved}, .TournamentId = "a"};
        progress.SaveLater();
        const TournamentClock clock;
        Tournament tournament(Storage, clock, told);
        tournament.Update(told, true, 0);
        EXPECT_EQ(tournament.ToState().Boards.front().SeenPlace, seen) << saved;
    }
}

TEST_F(TournamentFiles, LevelsAreDatedByTheServersClock) {
    constexpr int ahead = 3600;  // the device's clock
    TournamentClock clock;
    WonLevels levels(Storage, clock);
    const std::int64_t device = App.Time().Utc.ToUnix();
    levels.Add(1, "");
    levels.Add(1, "");
    levels.Adopt("me");
    EXPECT_TRUE(levels.ReadyFor("me").empty()) << "nobody knows yet what time it is";
    clock.Told(device - ahead);
    levels.FollowClock();
    App.Time().Advance(60);
    levels.Add(1, "me");
    App.Time().Advance(60);
    App.Time().Utc = App.Time().Utc - engine::Duration::Days(2);  // by hand: it doesn't matter any more
    levels.Add(1, "me");
    clock.Told(device - ahead + 120);
    levels.FollowClock();

    std::vector<std::int64_t> times, sent;
    for (const auto& level : levels.ReadyFor("me")) {
        times.push_back(level.Result.GameInfo.Time - device + ahead);
        sent.push_back(level.ResultId);
    }
    EXPECT_EQ(times, (std::vector<std::int64_t>{0, 0, 60, 120}));
    levels.Add(1, "me");
    levels.Forget(sent);
    EXPECT_EQ(levels.ReadyFor("me").size(), 1u) << "won meanwhile";
}

}  // namespace
}  // namespace tournaments
