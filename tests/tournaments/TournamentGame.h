#pragma once

#include "awards/state/AwardsManager.h"
#include "core/storage/Deed.h"
#include "core/storage/SavedRecord.h"
#include "engine/base/Format.h"
#include "engine/base/Singletons.h"
#include "engine/run/Tasks.h"
#include "services/modes/IGameScreens.h"
#include "services/scenes/SceneHelper.h"
#include "tests/FeatureTest.h"
#include "tournaments/TournamentsFacade.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/reports/TournamentReports.h"
#include "tournaments/ui/TournamentScreens.h"

#include <filesystem>
#include <fstream>

namespace tournaments {

using Texts = std::vector<std::string>;

/// A test of tournaments in the real game. The player closes every popup. The test begins on Friday the 14th
/// of August 2026, at 10:24, when the weekend's tournament is ten hours old.
struct TournamentGame : FeatureTest {
    TournamentGame() {
        Assets = _assets.Path();
        // The game that ships has no pictures of players. Here they can be won.
        std::filesystem::copy(Shipped / "gallery/avatars", Assets, std::filesystem::copy_options::recursive);
        std::filesystem::create_directory(Assets / "events");
        std::ofstream(
            Assets / "events" / "settings.xml");  // without live events, which ask their server all the time
    }

    /// Replaces the settings that ship. `fields` are further attributes.
    void UseSettings(const std::string& fields) {
        std::filesystem::create_directory(Assets / "tournaments");
        std::ofstream(Assets / "tournaments" / "settings.xml")
            << "<TournamentsSettings server='http://servers.test/tournaments' "
               "defaultPackage='tournaments_midweek' "
            << fields << "/>";
    }

    TournamentsFacade& Facade() { return Game->Get<TournamentsFacade>(); }
    StandingsState Standings() { return Facade().Standings(); }
    bool OpenDeeplink(const std::string& link = "fletchwork://tournaments") {
        return Game->Get<TournamentScreens>().TryOpenDeeplink(link);
    }

    void StartAnew(double secondsLater = 1) {
        if (Game) {
            Restart(secondsLater);
        } else {
            Start();
        }
        Settle();
    }
    void ToMenu() {
        services::SceneHelper::LoadScene(
            services::ProjectScenes::Menu, [] { services::Screens().OpenMenu(); });
        Settle();
    }
    void Pass(double seconds) {
        Game->App.Time().Advance(seconds);
        Settle();
    }
    /// Wins levels. As in the game, everything that a win changes is saved together.
    void Win(int levels = 1, int score = 1) {
        for (int i = 0; i < levels; ++i) {
            {
                const core::Deed win(Game->Get<core::LocalStorage>());
                Game->Get<TournamentsFacade>().OnLevelCompleted(score);
            }
            Pass(60);
        }
    }

    /// The standings in words: "weekend running: 3 + 1" means 3 points, and 1 that isn't in the standings
    /// yet.
    std::string Told() {
        const StandingsState state = Standings();
        constexpr const char* phases[] = {"none", "pending", "calibration", "running", "over", "result"};
        std::string told = state.Name + " " + phases[static_cast<int>(state.Phase)];
        if (state.LevelsToGo > 0) return told + ", " + std::to_string(state.LevelsToGo) + " to go";
        if (state.Boards.empty()) return told;
        const BoardState& board = state.Boards.front();
        told += ": " + std::to_string(board.Player()->Points);
        if (state.PointsOnTheirWay > 0) told += " + " + std::to_string(state.PointsOnTheirWay);
        return told;
    }
    /// Shows and closes the popup that waits for the player, and returns what it says. Empty: none waits.
    std::string NextPopup(services::PopupPlace place = services::PopupPlace::MainScreen) {
        const auto waiting = Facade().WaitingPopup(place);
        if (!waiting) return "";
        Facade().PopupShown(waiting->Type);
        Facade().PopupClosed(waiting->Type);
        Settle();
        switch (waiting->Type) {
        case PopUpType::CalibrationPassed:
            return "calibration passed";
        case PopUpType::Promo:
            return "promo";
        case PopUpType::EventEnded:
            break;
        }
        std::string text = waiting->Medals.empty() && waiting->Avatars.empty() ? "next time" : "won";
        for (const WonMedal& medal : waiting->Medals) text += " " + std::string(engine::NameOf(medal.Medal));
        for (const std::uint32_t avatar : waiting->Avatars) text += " avatar " + std::to_string(avatar);
        return text;
    }

    /// The numbers of the medals on the player's shelf: "202608161" is gold, with 2 at the end it is silver.
    Texts Medals() {
        Texts medals;
        for (const auto& award : Game->Get<awards::AwardsManager>().Data().EventModels) {
            EXPECT_TRUE(award.AdditionalParams.empty()) << "only the profile knows a place";
            medals.push_back(std::to_string(award.Id));
        }
        return medals;
    }

private:
    TempFolder _assets;
};

}  // namespace tournaments
