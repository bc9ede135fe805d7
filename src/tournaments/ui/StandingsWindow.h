#pragma once

#include "core/runtime/CoreDeviceOrientationManager.h"
#include "tournaments/ui/StandingsList.h"
#include "tournaments/ui/TournamentWindow.h"
#include "ui/kit/Pager.h"
#include "ui/kit/SegmentedControls.h"

#include <optional>
#include <vector>

namespace tournaments {

class Gifts;

/// The running tournament: the players, the time that is left, and a button for the next level. Each board is
/// a page. If there are two, they have tabs. If the tournament ends while the player is here, the final
/// places are shown, and then the prizes.
class StandingsWindow : public TournamentWindow {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "tournaments_leaderboards"; }
    void OnLate(float) override;

protected:
    std::string_view LogName() const override;
    std::string_view BackAction() const override { return ThisVisit().IsAfterLevel ? "done" : "close"; }
    std::shared_ptr<ui::IWindowTransition> WayBack() const override;
    virtual bool HasPodiumBeside() const;
    void OnOpened(const StandingsState& standings) override;
    void OnChanged(const StandingsState& standings) override;
    void OnInit() override;
    void AfterShow() override;
    void OnSubscribe() override;
    void OnClosed() override;
    void OnOrientationChanged(ui::QuellScreenOrientation) override { PlacePodium(); }

private:
    struct Board {
        engine::Ref<StandingsList> List;  // null until the page is made
        int PlaceBefore = 0;              // the player's place before this visit
    };
    StandingsList& Shown() const { return *_boards[_pages->CurrentPage()].List; }

    void MakePages(const StandingsState& standings);
    void ShowTabs(const StandingsState& standings);
    void ShowNews(const StandingsState& standings);
    void OnTurned();
    OwnLook LookOf(const BoardState& board, std::size_t index) const;
    void ShowBoard(const StandingsState& standings, bool isOpening);
    void PlacePodium();
    void KeepOrientation(bool isKept);
    Gifts& ShownGifts() const;

    void Explain();
    void AnswerFailed();
    void End();

    engine::Ref<ui::Pager> _pages;
    engine::Ref<ui::SegmentedControls> _tabs;
    engine::Ref<engine::Node> _panel;  // the bar with the play button
    std::shared_ptr<const engine::Template> _page;

    std::vector<Board> _boards;
    /// Standings that came while the visible board was moving. They wait for its end, and the player hasn't
    /// seen them before that.
    std::optional<StandingsState> _next;
    engine::RoutineHandle _ending;
    std::optional<core::KeptOrientation> _keptOrientation;  // while the rows move, if the settings say so
    bool _isLookedAt = false;
    /// Whether the server has failed to answer. After the message about it, the window closes.
    enum class Failure { None, Untold, Told };
    Failure _failure = Failure::None;
};

}  // namespace tournaments
