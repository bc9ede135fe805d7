#include "core/data/ApplicationUtils.h"
#include "engine/base/Format.h"
#include "engine/base/Singletons.h"
#include "gameplay/records/ProfileRecords.h"
#include "tests/tournaments/TournamentGame.h"

#include <random>
#include <sstream>

namespace tournaments {
namespace {

/// What the next start will find.
struct Found {
    int Wins = 0;     // in the player's profile
    int Counted = 0;  // by the server, as it told the game
    int Waiting = 0;

    explicit Found(const std::string& data) {
        const TempFolder copy;  // what a kill left behind is the next start's to mend
        (void)engine::RunProcess({"cp", "-a", data + "/.", copy.Path()});
        const engine::Singletons singletons;
        engine::Paths().UseData(copy.Path());
        core::LocalStorage storage;
        const core::SavedRecord<gameplay::GameProfileData> profile(
            storage, core::ApplicationUtils::SaveDirectory(), "GameProfileData");
        for (const auto& [mode, count] : profile->LevelsCompleted) Wins += static_cast<int>(count);
        const core::SavedRecord<TournamentsSavedGameResultsData> levels(
            storage, ModuleFolder, "saved_game_results");
        Waiting = static_cast<int>(levels->GameResults.size());
        const core::SavedRecord<LastRequestData> last(storage, ModuleFolder, "last_request");
        std::istringstream state(last->ServerState);
        std::string word;
        std::vector<std::string> words;
        while (state >> word) words.push_back(word);
        constexpr std::size_t levelsLeft = 4, points = 7;
        constexpr int toPlace = 3;
        if (words.size() > points)
            Counted = toPlace - std::stoi(words[levelsLeft]) + std::stoi(words[points]);
    }
};

struct Kills : TournamentGame {
    /// Each run of the program begins at the same time of its clock. Won levels are told apart by their time,
    /// so a later run must win its level some minutes later.
    void WinAndDie(int minutesLater, double milliseconds) {
        DieInProgram(
            Data(), engine::Format("background {0}\nwin_and_die {1:0.0}", 60 * minutesLater, milliseconds));
    }
};

TEST_F(Kills, NoPointIsLostOrCountedTwice) {
    std::mt19937 random(7);
    int won = 0;
    for (int kill = 0; kill < 10; ++kill) {
        WinAndDie(kill, std::uniform_real_distribution(0.0, 120.0)(random));
        const Found now(Data());
        SCOPED_TRACE("kill " + std::to_string(kill));
        EXPECT_EQ(now.Counted + now.Waiting, now.Wins)
            << now.Counted << " counted, " << now.Waiting << " waiting";
        won = now.Wins;
    }
    EXPECT_GT(won, 0);
}

}  // namespace
}  // namespace tournaments
