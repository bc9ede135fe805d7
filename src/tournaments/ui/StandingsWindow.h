#pragma once

#include "tournaments/ui/StandingsList.h"
#include "tournaments/ui/TournamentWindow.h"
#include "ui/kit/Pager.h"
#include "ui/kit/SegmentedControls.h"

#include <vector>

namespace tournaments {

class Gifts;

/// The tournament that is running: who is where, how much time is left, and Play for the next level. Each
/// board is a page; two have tabs above them. If the end comes while the player looks on, they see where they
/// stood, and then hear what they have won.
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
        engine::Ref<StandingsList> List;  // none: its page hasn't been made yet
        int PlaceBefore = 0;              // when the window opened
    };
    StandingsList& Shown() const { return *_boards[_pages->CurrentPage()].List; }

    void MakePages(const StandingsState& standings);
    void ShowTabs(const StandingsState& standings);
    void ShowNews(const StandingsState& standings);
    void OnTurned();
    OwnLook LookOf(const BoardState& board, std::size_t index) const;
    void ShowBoard(const StandingsState& standings, bool isOpening);
    void PlacePodium();
    Gifts& ShownGifts() const;

    void Explain();
    void AnswerFailed();
    void AskForResult(const StandingsState& standings);
    void End();

    engine::Ref<ui::Pager> _pages;
    engine::Ref<ui::SegmentedControls> _tabs;
    engine::Ref<engine::Node> _panel;  // with Play
    std::shared_ptr<const engine::Template> _page;

    std::vector<Board> _boards;
    engine::RoutineHandle _ending;
    bool _isLookedAt = false;
    bool _hasAskedForResult = false;
    bool _isAnswerMissing = false;  // what is shown may be old, and the player hasn't been told
};

}  // namespace tournaments
