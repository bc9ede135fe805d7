#include "tournaments/ui/TournamentWindow.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/FeatureScope.h"
#include "engine/draw/Canvas.h"
#include "gameplay/records/GameProfileManager.h"
#include "services/modes/NextLevel.h"
#include "services/scenes/GlobalFade.h"
#include "tournaments/reports/TournamentReports.h"
#include "tournaments/ui/popups/TournamentPopups.h"
#include "ui/sound/PlaybackController.h"

#include <utility>

namespace tournaments {

using core::ProjectContext;

namespace {

void PlayClick() {
    ui::Playback().PlaySound(ui::SoundType::button_click);
}

}  // namespace

void TournamentWindow::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_title, _countdown, _left, _right, _back, _help, _play);
}

void TournamentWindow::OnInit() {
    _back->OnClick.Add(*this, &TournamentWindow::GoBack);
    _help->OnClick.Add(*this, [this] {
        Report("info");
        PlayClick();
        ShowTutorial(Tournaments());
    });
    _play->OnClick.Add(*this, &TournamentWindow::PressPlay);
}

void TournamentWindow::Open(Visit visit) {
    _visit = std::move(visit);
    const StandingsState standings = Tournaments().Standings();
    ShowHead(standings);
    Tournaments().ScreenSeen();
    Tournaments().Changed.Add(*this, &TournamentWindow::Follow);
    OnOpened(standings);
    ReportSeen();
}

void TournamentWindow::AfterHide() {
    OnClosed();
    Tournaments().Changed.RemoveAll(*this);
    _end.Stop();
}

void TournamentWindow::ShowHead(const StandingsState& standings) {
    GetNode().GetOrAdd<core::FeatureScope>().Use(standings.Look.Content);
    if (const int order = Tournaments().Settings().ScreenSortingOrder; order >= 0) {
        GetNode().GetOrAdd<engine::Canvas>().Order = order;
    }
    _id = standings.Id;
    _name = standings.Name;
    _title->SetKey("tournaments_leaderboards_title"_text);
    _left->SetSprite(standings.Look.Left);
    _right->SetSprite(standings.Look.Right);
    CountDown(standings);
    const auto level = ProjectContext::GetInstance<gameplay::GameProfileManager>()->NextLevelNumber();
    _play->Note().SetKey("game_screen_level_nr"_text, {std::to_string(level)});
}

void TournamentWindow::ShowSky(float alpha) {
    for (engine::Image* picture : {_left.Get(), _right.Get()}) {
        if (picture->Color.A != alpha) picture->SetColor(picture->Color.WithAlpha(alpha));
    }
}

void TournamentWindow::CountDown(const StandingsState& standings) {
    _end.Start(standings.End, {}, standings.Clock);
    _countdown->Follow(_end);
}

void TournamentWindow::Follow() {
    // A level is about to open, perhaps after an ad. The player wouldn't see the prizes here any more.
    if (services::GlobalFade::IsCovering()) return;
    const StandingsState standings = Tournaments().Standings();
    // A player who isn't placed at the end gets no result.
    const bool isMissed =
        standings.LevelsToGo > 0 && (standings.Phase == Phase::Over || standings.Phase == Phase::Result);
    if (standings.Id != _id || isMissed) return Leave("close");
    CountDown(standings);
    OnChanged(standings);
}

void TournamentWindow::PressPlay() {
    Report("play");
    PlayClick();
    if (const auto started = services::StartNextLevel(false); !started) {
        Failures.Report(
            "TournamentWindow", core::HandledExceptionReason::invalid_value, "PressPlay", started.Fault());
    }
}

void TournamentWindow::GoBack() {
    PlayClick();
    Leave(BackAction(), WayBack());
}

void TournamentWindow::Leave(std::string_view action, std::shared_ptr<ui::IWindowTransition> transition) {
    Report(action);
    Tournaments().Changed.RemoveAll(*this);
    _visit.GoBack(std::move(transition));
}

void TournamentWindow::ReportSeen() const {
    if (const auto levels = LevelsToGo()) {
        return Analytics.Send(
            "tournaments_screen", {_name, ModuleVersion, LogName(), _visit.From, std::to_string(*levels)});
    }
    Analytics.Send("tournaments_screen", {_name, ModuleVersion, LogName(), _visit.From});
}

void TournamentWindow::Report(std::string_view action) const {
    Analytics.Send("tournaments_screen_action", {_name, ModuleVersion, action, LogName()});
}

}  // namespace tournaments
