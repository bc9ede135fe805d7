#include "tournaments/ui/TournamentScreens.h"

#include "core/container/ProjectContext.h"
#include "core/storage/Deed.h"
#include "engine/assets/Assets.h"
#include "engine/run/Routine.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameModeStrategy.h"
#include "tournaments/ui/StandingsWindow.h"
#include "tournaments/ui/popups/Samples.h"
#include "tournaments/ui/popups/TournamentPopUps.h"
#include "ui/windows/IWindowsManager.h"
#include "ui/windows/UiSceneSettings.h"

namespace tournaments {

using core::ProjectContext;

namespace {

ui::IWindowsManager* Windows() {
    return ProjectContext::GetInstance<ui::IWindowsManager>();
}

}  // namespace

TournamentScreens::~TournamentScreens() {
    if (_tournaments) _tournaments->UseScreens(nullptr);
}

void TournamentScreens::OnInitialize() {
    SetInitialized();
    auto& tournaments = *ProjectContext::GetInstance<TournamentsFacade>();
    if (!tournaments.IsEnabled()) return;
    _tournaments = &tournaments;
    _tournaments->UseScreens(this);
    _game.AddWindows({services::ProjectScenes::Menu, services::ProjectScenes::Game},
        engine::Assets().Get<ui::UiSceneSettings>("tournaments/windows"));
    _game.AddScreen({"tournaments_leaderboards", [this] { OpenForPlaced(); }, 4});
    AddSamples(_game, tournaments);
}

bool TournamentScreens::ShowPopUp(const PopUpState& popUp) {
    return Show(*_tournaments, popUp);
}

bool TournamentScreens::Open(const std::string& from) {
    const StandingsState standings = _tournaments->Standings();
    if (!Windows() || standings.Phase != Phase::Running || standings.Boards.empty()) return false;
    return Windows()->Open<StandingsWindow>({_tournaments, from}) != nullptr;
}

bool TournamentScreens::IsOpen() const {
    return Windows() && Windows()->IsOpened<StandingsWindow>();
}

void TournamentScreens::OpenForPlaced() {
    services::SceneHelper::LoadScene(services::ProjectScenes::Menu, [this] {
        services::Modes().Current().OpenMainScreen();
        engine::Run(*this, [this]() -> engine::Routine {
            constexpr int points = 6;
            const auto win = [this](int score) {
                const core::Deed deed(*ProjectContext::GetInstance<core::LocalStorage>());
                _tournaments->OnLevelCompleted(score);
            };
            const auto isKnown = [this] {
                const Phase phase = _tournaments->Standings().Phase;
                return phase == Phase::Calibration || phase == Phase::Running;
            };
            co_await engine::Until(isKnown);
            for (int level = _tournaments->Standings().LevelsToGo; level > 0; --level) win(1);
            co_await engine::Until([this] { return _tournaments->Standings().Phase == Phase::Running; });
            win(points);
            co_await engine::Until([this] { return _tournaments->Standings().PointsOnTheirWay == 0; });
            Open("open");
        });
    });
}

}  // namespace tournaments
