#include "tournaments/ui/StandingsWindow.h"

#include "core/container/ProjectContext.h"
#include "core/localization/TextIn.h"
#include "core/runtime/Delays.h"
#include "services/scenes/GlobalFade.h"
#include "tournaments/ui/gifts/Gifts.h"
#include "tournaments/ui/popups/TournamentPopups.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/InputLocker.h"
#include "ui/windows/Transitions.h"

#include <utility>

namespace tournaments {

using core::ProjectContext;

void StandingsWindow::Fields(engine::Visitor& visit) {
    TournamentWindow::Fields(visit);
    VISIT(_pages, _tabs, _page, _panel);
}

void StandingsWindow::OnInit() {
    TournamentWindow::OnInit();
    _pages->Turned.Add(*this, [this](int page, int from) {
        if (page != from) OnTurned();
    });
}

std::string_view StandingsWindow::LogName() const {
    if (_boards.size() == 1) return "tr_screen";
    return _pages->CurrentPage() == 0 ? "tr_screen_sum_tab" : "tr_screen_best_tab";
}

/// Above the screen after a level, the window came from below and goes back there, a bit slower.
std::shared_ptr<ui::IWindowTransition> StandingsWindow::WayBack() const {
    constexpr float seconds = 0.4f;
    if (!ThisVisit().IsAfterLevel) return {};
    return std::make_shared<ui::QuellTransition>(ui::QuellTransitionType::Back,
        ui::QuellTransitionDirection::UpToDown,
        seconds,
        engine::Ease::OutQuart);
}

void StandingsWindow::OnOpened(const StandingsState& standings) {
    _failure = Failure::None;
    _panel->SetActive(!ThisVisit().IsAfterLevel);  // the button for the next level is on the screen below
    MakePages(standings);
    if (!ThisVisit().AsksServer) return;
    Tournaments().Refreshed.Add(*this, [this](bool isFresh) {
        Tournaments().Refreshed.RemoveAll(*this);
        if (!isFresh) AnswerFailed();
    });
    Tournaments().Refresh();
}

/// The player's own row moves to its new place only when the player can see it.
void StandingsWindow::AfterShow() {
    if (std::exchange(_isLookedAt, true)) return;  // a popup above the window has closed
    const StandingsState standings = Tournaments().Standings();
    if (standings.Boards.size() != _boards.size()) return;
    ShowBoard(standings, true);
    if (standings.Phase == Phase::Result) End();
}

void StandingsWindow::OnChanged(const StandingsState& standings) {
    if (standings.Boards.empty()) return Leave("close");
    // The makers can add a board while the tournament runs.
    const bool isOther = standings.Boards.size() != _boards.size();
    if (isOther) MakePages(standings);
    if (!_isLookedAt) return;
    ShowBoard(standings, isOther);
    ShowNews(standings);
    if (standings.Phase == Phase::Result) return End();
    if (isOther) Explain();
}

void StandingsWindow::OnClosed() {
    Tournaments().Refreshed.RemoveAll(*this);
    _keptOrientation.reset();
    _ending.Stop();
    _next.reset();
    _isLookedAt = false;
}

void StandingsWindow::OnLate(float) {
    if (_boards.empty() || !_boards[_pages->CurrentPage()].List) return;
    ShowSky(Shown().SkyAlpha);
    KeepOrientation(IsSubscribed() && Shown().IsMoving());  // a popup above may be turned
    // Behind the cover of a level that is about to open, the player wouldn't see them.
    if (_next && !Shown().IsMoving() && !services::GlobalFade::IsCovering())
        ShowBoard(*std::exchange(_next, {}), false);
}

// ---- The pages with the boards

void StandingsWindow::MakePages(const StandingsState& standings) {
    _boards.clear();
    for (const BoardState& board : standings.Boards) {
        _boards.push_back({.PlaceBefore = board.SeenPlace > 0 ? board.SeenPlace : board.PlayerRow + 1});
    }
    _pages->SetPages(static_cast<int>(_boards.size()), [this](int page, engine::Node& parent) {
        const auto index = static_cast<std::size_t>(page);
        StandingsList& list = *engine::Instantiate(*_page, &parent).Get<StandingsList>();
        _boards[index].List = list;
        PlacePodium();
        const StandingsState now = Tournaments().Standings();
        if (index < now.Boards.size()) list.Prepare(now.Boards[index], LookOf(now.Boards[index], index));
    });
    _pages->SetIsSwipeable(_boards.size() > 1 && Tournaments().Settings().LeaderboardsSwipe);
    ShowTabs(standings);
}

void StandingsWindow::ShowTabs(const StandingsState& standings) {
    constexpr float titleHeight = 44, tabsHeight = 52, panelHeight = 72;
    // The pages reach into the safe area, because the podium stands on the screen's edge.
    constexpr float below = 40;
    const bool hasTabs = _boards.size() > 1;
    _tabs->GetNode().SetActive(hasTabs);
    engine::RectOf(_pages->GetNode())
        .SetOffsets({0, -below - (ThisVisit().IsAfterLevel ? panelHeight : 0)},
            {0, -titleHeight - (hasTabs ? tabsHeight : 0)});
    if (!hasTabs) return;
    const auto& texts = *ProjectContext::GetInstance<core::LocalizationController>();
    std::vector<ui::SegmentedControls::Item> tabs;
    for (std::size_t i = 0; i < _boards.size(); ++i) {
        const std::string key = "tournaments_leaderboards_tab_" + std::to_string(i);
        tabs.push_back({.Title = core::TextIn(core::FeatureScope::Of(GetNode()), texts, key)});
    }
    _tabs->Init(tabs, [this](int board) {
        if (board == _pages->CurrentPage() || !_pages->TurnTo(board)) return;
        ui::Playback().PlaySound(ui::SoundType::button_click);
        ReportSeen();
        OnTurned();  // may open a popup, which is reported after its tab
    });
    _tabs->Subscribe();
    ShowNews(standings);
}

/// Marks the tabs of other boards on which the player's place has changed.
void StandingsWindow::ShowNews(const StandingsState& standings) {
    if (_boards.size() < 2) return;
    for (int i = 0; i < static_cast<int>(_boards.size()); ++i) {
        const BoardState& board = standings.Boards[i];
        const bool isNew = board.HasNews() || IsAvatarPromotionDue(Tournaments(), board);
        _tabs->SetControlBadge(i, isNew && i != _pages->CurrentPage() ? "!" : "");
    }
}

void StandingsWindow::OnTurned() {
    const StandingsState standings = Tournaments().Standings();
    if (standings.Boards.size() != _boards.size()) return;
    _tabs->SelectControl(_pages->CurrentPage(), true);
    for (const Board& board : _boards) {
        if (board.List) board.List->Stop();  // else confetti would still fly on the board that is left
    }
    ShowBoard(standings, true);
    ShowNews(standings);
    Explain();
}

OwnLook StandingsWindow::LookOf(const BoardState& board, std::size_t index) const {
    OwnLook own{.PlacesRisen = _boards[index].PlaceBefore - (board.PlayerRow + 1),
        .CountsTo = ThisVisit().IsAfterLevel && board.Player() ? board.Player()->Points : 0,
        .HasStar = Tournaments().Settings().UseStarIconForPlayerOnLeaderboard};
    if (Tournaments().CanChangeNickname()) {
        own.Nickname = Tournaments().Nickname();
        own.Rename = [this] { ShowNickname(Tournaments()); };
    }
    return own;
}

void StandingsWindow::ShowBoard(const StandingsState& standings, bool isOpening) {
    const auto page = static_cast<std::size_t>(_pages->CurrentPage());
    const BoardState& board = standings.Boards[page];
    StandingsList& list = *_boards[page].List;
    if (!isOpening && list.IsMoving()) {
        _next = standings;
        return;
    }
    _next.reset();
    if (isOpening && IsAvatarPromotionDue(Tournaments(), board)) ShownGifts().Hide();
    if (isOpening) {
        list.Open(board, LookOf(board, page));
    } else {
        list.Update(board, LookOf(board, page));
    }
    auto* tournament = Tournaments().Current();
    if (tournament && tournament->BoardSeen(board.Type)) Tournaments().Changed.Raise();
}

bool StandingsWindow::HasPodiumBeside() const {
    return Manager().IsTablet() && Manager().Orientation() == ui::QuellScreenOrientation::Landscape;
}

void StandingsWindow::PlacePodium() {
    for (const Board& board : _boards) {
        if (board.List) board.List->SetIsPodiumBeside(HasPodiumBeside());
    }
}

void StandingsWindow::KeepOrientation(bool isKept) {
    if (!Tournaments().Settings().EnabledAutorotation || isKept == _keptOrientation.has_value()) return;
    if (isKept) {
        _keptOrientation.emplace();
    } else {
        _keptOrientation.reset();
    }
}

// ---- Popups above the window, and missing answers

void StandingsWindow::OnSubscribe() {
    if (_ending.Running()) return;
    core::DelayFrames(*this, [this] {
        if (!IsSubscribed()) return;
        if (_failure == Failure::Told) {
            Tournaments().Changed.RemoveAll(*this);
            ThisVisit().GoBack();
        } else if (_failure == Failure::Untold) {
            AnswerFailed();
        } else {
            Explain();
        }
    });
}

/// Explains what the player sees here for the first time: how a tournament goes, then the avatar that a board
/// gives. Each has a popup.
void StandingsWindow::Explain() {
    const StandingsState standings = Tournaments().Standings();
    if (!IsSubscribed() || standings.Boards.size() != _boards.size()) return;
    if (standings.Phase == Phase::Result) return;  // the player has seen the result, and the window closes
    if (!ThisVisit().IsAfterLevel && ShowTutorialOnce(Tournaments())) return;
    const auto page = static_cast<std::size_t>(_pages->CurrentPage());
    if (!ShowAvatarPromotion(Tournaments(), standings.Boards[page], &ShownGifts())) ShownGifts().Reveal();
}

Gifts& StandingsWindow::ShownGifts() const {
    return *Shown().Get<Gifts>();
}

void StandingsWindow::AnswerFailed() {
    // If another popup is open, the message about the missing answer waits for its end.
    _failure = IsSubscribed() ? Failure::Told : Failure::Untold;
    if (_failure == Failure::Told) Tell(Tournaments(), Trouble::OldStandings);
}

/// Closes all popups above. Then the player sees the final places, and after them the prizes.
void StandingsWindow::End() {
    const auto result = Tournaments().WaitingPopup(services::PopupPlace::MainScreen);
    if (_ending.Running() || !result) return;  // the player may be reading the result already
    _failure = Failure::None;
    _ending = engine::Run(*this, [this, result = *result]() -> engine::Routine {
        constexpr engine::AtMost travel{12, "the end of a row's way"};
        while (!IsSubscribed()) {
            if (Manager().GetTop() != this) Manager().Back();
            co_await engine::NextFrame();
        }
        auto hold = ui::InputLocker::Hold(ScreenId(), 3 * travel.Seconds);
        ShownGifts().Reveal();  // no popup explains the gifts any more, so they appear at once
        co_await engine::Until([this] { return !_next && !Shown().IsMoving(); }, travel);
        Shown().FindPlayer();
        co_await engine::Until([this] { return !Shown().IsMoving(); }, travel);
        hold.Unlock();
        _ending = {};
        if (!tournaments::Show(Tournaments(), result)) Leave("close");
    });
}

}  // namespace tournaments
