#include "tournaments/ui/ScreensToTry.h"

#include "core/container/ProjectContext.h"
#include "core/storage/Deed.h"
#include "engine/run/Routine.h"
#include "services/features/Feature.h"
#include "services/modes/IGameScreens.h"
#include "tournaments/ITournamentScreens.h"
#include "tournaments/TournamentsFacade.h"

namespace tournaments {

namespace {

void Win(TournamentsFacade& tournaments, int score) {
    const core::Deed deed(*core::ProjectContext::GetInstance<core::LocalStorage>());
    tournaments.OnLevelCompleted(score);
}

bool HasBegun(const TournamentsFacade& tournaments) {
    return tournaments.Standings().IsOn();
}

void OpenFor(TournamentsFacade& tournaments, ITournamentScreens& screens, bool isPlaced) {
    engine::Run(tournaments, [&tournaments, &screens, isPlaced]() -> engine::Routine {
        co_await engine::Until([&tournaments] { return HasBegun(tournaments); });
        if (isPlaced) {
            constexpr int points = 6;
            for (int level = tournaments.Standings().LevelsToGo; level > 0; --level) Win(tournaments, 1);
            co_await engine::Until(
                [&tournaments] { return tournaments.Standings().Phase == Phase::Running; });
            Win(tournaments, points);
            co_await engine::Until([&tournaments] { return tournaments.Standings().PointsOnTheirWay == 0; });
        }
        // Nothing lies above the screen: its popups have entries of their own.
        tournaments.TutorialSeen();
        tournaments.Current()->Note(OncePerTournament::IsPromotionShownTotal);
        screens.Open("open");
    });
}

}  // namespace

void AddScreensToTry(services::Feature& game, TournamentsFacade& tournaments, ITournamentScreens& screens) {
    const auto add = [&](const char* id, bool isPlaced) {
        constexpr double appears = 4;
        const auto open = [&tournaments, &screens, isPlaced] {
            tournaments.BeginAtOnce();
            services::SceneHelper::LoadScene(
                services::ProjectScenes::Menu, [&tournaments, &screens, isPlaced] {
                    services::Screens().OpenMenu();
                    OpenFor(tournaments, screens, isPlaced);
                });
        };
        game.AddScreen({id, open, appears});
    };
    add("tournaments_calibration", false);
    add("tournaments_leaderboards", true);
}

}  // namespace tournaments
