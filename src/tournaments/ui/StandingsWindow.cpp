#include "tournaments/ui/StandingsWindow.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/Delays.h"
#include "core/runtime/FeatureScope.h"
#include "gameplay/records/GameProfileManager.h"
#include "services/Constants.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameModeStrategy.h"
#include "services/modes/NextLevel.h"
#include "services/sound/SoundManager.h"
#include "tournaments/reports/TournamentReports.h"
#include "tournaments/ui/TextOf.h"
#include "tournaments/ui/gifts/Gifts.h"
#include "tournaments/ui/popups/TournamentPopUps.h"

#include <utility>

namespace tournaments {

using core::ProjectContext;

namespace {

constexpr const char* Screen = "tr_screen";

void PlayClick() {
    ProjectContext::GetInstance<services::SoundManager>()->PlayButtonClick();
}

}  // namespace

void StandingsWindow::Fields(StandingsWindow& self, engine::Visitor& visit) {
    AbstractWindowViewController::Fields(self, visit);
    visit("title", self._title);
    visit("countdown", self._countdown);
    visit("left", self._left);
    visit("right", self._right);
    visit("board", self._board);
    visit("back", self._back);
    visit("play", self._play);
}

void StandingsWindow::OnInit() {
    _back->OnClick.Add(*this, [this] {
        if (AllGifts().TookTap()) return;
        PlayClick();
        Leave();
    });
    _play->OnClick.Add(*this, &StandingsWindow::PressPlay);
}

void StandingsWindow::Open(StandingsData data) {
    _data = std::move(data);
    _failure = Failure::None;
    TournamentsFacade& tournaments = *_data.Tournaments;
    const StandingsState standings = tournaments.Standings();
    ShowHead(standings);
    PlacePodium();
    if (IsAvatarPromotionDue(tournaments, standings.Boards.front())) AllGifts().Hide();
    ShowBoard(standings, true);
    Log.Send("tournaments_screen", {_name, ModuleVersion, Screen, _data.From});

    tournaments.ScreenSeen();
    tournaments.Changed.Add(*this, &StandingsWindow::Follow);
    tournaments.Refreshed.Add(*this, [this](bool isFresh) {
        if (!isFresh) AnswerFailed();
    });
    tournaments.Refresh();
}

void StandingsWindow::AfterHide() {
    if (IsShown()) return;  // a popup lies over it
    _data.Tournaments->Changed.RemoveAll(*this);
    _data.Tournaments->Refreshed.RemoveAll(*this);
    _end.Stop();
}

// ---- What is shown

void StandingsWindow::ShowHead(const StandingsState& standings) {
    GetNode().GetOrAdd<core::FeatureScope>().Use(standings.Content);
    _name = standings.Name;
    _title->SetKey(TextOf(standings, "tournaments_leaderboards_title"));
    _left->SetSprite(standings.Pictures.Left);
    _right->SetSprite(standings.Pictures.Right);
    _end.Start(
        standings.End, [] {}, standings.Clock);
    _countdown->Follow(_end);
    const auto level = ProjectContext::GetInstance<gameplay::GameProfileManager>()->NextLevelNumber();
    _play->Note().SetKey("game_screen_level_nr", {std::to_string(level)});
}

void StandingsWindow::ShowBoard(const StandingsState& standings, bool isOpening) {
    const BoardState& board = standings.Boards.front();
    const int place = board.PlayerRow + 1;
    if (isOpening) _placeBefore = board.SeenPlace > 0 ? board.SeenPlace : place;
    OwnLook own{.PlacesRisen = _placeBefore - place};
    if (_data.Tournaments->CanChangeNickname()) {
        own.Nickname = _data.Tournaments->Nickname();
        own.Rename = [this] { ShowNickname(*_data.Tournaments); };
    }
    isOpening ? _board->Open(board, own) : _board->Update(board, own);
    _data.Tournaments->BoardSeen(board.Type);
}

void StandingsWindow::Follow() {
    const StandingsState standings = _data.Tournaments->Standings();
    if (standings.Name != _name || standings.Boards.empty()) return Leave();  // another one has begun
    ShowBoard(standings, false);
}

void StandingsWindow::PlacePodium() {
    _board->SetIsPodiumBeside(
        Manager().IsTablet() && Manager().Orientation() == ui::QuellScreenOrientation::Landscape);
}

// ---- What the player does, and what goes wrong

void StandingsWindow::OnSubscribe() {
    Manager().SetOnEscape([this] { Leave(); });
    if (_failure == Failure::Told) core::DelayFrames(*this, [this] { Leave(); });
    if (_failure == Failure::Untold) core::DelayFrames(*this, [this] { AnswerFailed(); });
    if (_failure == Failure::None) core::DelayFrames(*this, [this] { Explain(); });
}

/// What the player hasn't heard yet, one thing after the other.
void StandingsWindow::Explain() {
    TournamentsFacade& tournaments = *_data.Tournaments;
    const StandingsState standings = tournaments.Standings();
    if (!IsSubscribed() || standings.Boards.empty() || ShowTutorialOnce(tournaments)) return;
    if (!ShowAvatarPromotion(tournaments, standings.Boards.front(), &AllGifts())) AllGifts().Reveal();
}

Gifts& StandingsWindow::AllGifts() const {
    return *_board->GetNode().InParents<Gifts>();
}

void StandingsWindow::AnswerFailed() {
    if (_failure == Failure::Told) return;
    _failure = IsSubscribed() ? Failure::Told : Failure::Untold;
    if (_failure == Failure::Untold) return;
    Tell(Trouble::OldStandings);
}

void StandingsWindow::PressPlay() {
    Report("play");
    PlayClick();
    const auto started =
        services::StartNextLevel(false, services::Constants::AdsPlacements::GameContinueInterstitial);
    if (!started) {
        Failures.Report(
            "StandingsWindow", core::HandledExceptionReason::invalid_value, "PressPlay", started.Fault());
    }
}

void StandingsWindow::Leave() {
    Report("close");
    services::Modes().Current().OpenMainScreen();
}

void StandingsWindow::Report(std::string_view action) const {
    Log.Send("tournaments_screen_action", {_name, ModuleVersion, action, Screen});
}

}  // namespace tournaments
