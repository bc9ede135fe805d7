#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Particles.h"
#include "engine/run/Routine.h"
#include "tournaments/ui/Podium.h"
#include "ui/kit/RecyclingList.h"

#include <optional>

namespace tournaments {

/// A board: the podium, then everybody else. The player's own row is always in sight: where it belongs, or
/// else at the lower edge. Who has risen or fallen since they looked last sees their row travel.
class StandingsList final : public engine::Component, public ui::IRowSource {
public:
    void Fields(engine::Visitor& visit);

    /// Everybody where the player left them: for a page that isn't seen yet.
    void Prepare(BoardState board, const OwnLook& own);
    /// The player looks at it now. Begins anew: from where the player last saw their row, or from the top if
    /// they never did.
    void Open(BoardState board, const OwnLook& own);
    /// Something has changed. It waits until the own row has arrived.
    void Update(BoardState board, const OwnLook& own);
    /// Brings the player into sight, wherever they have scrolled to.
    void FindPlayer();
    /// Somebody is on their way, or being looked for.
    bool IsMoving() const { return _travel.Running() || _search.Running(); }
    /// How much is left of what is drawn behind the podium, while the paper rises.
    float SkyAlpha = 1;
    /// On turned tablets it stands beside the list.
    void SetIsPodiumBeside(bool isBeside);

    // ---- For the list
    int RowCount() const override;
    int KindOf(int row) const override;
    void FillRow(int row, engine::Node& node) override;

    void OnLate(float) override;

private:
    struct Travel {
        int From, To;  // places, from 0
    };

    /// Where a place is in the list. Those of the podium share a row; -1: they stand beside.
    int RowOf(int place) const;
    int PlaceOf(int row) const;
    int OwnPlace() const;
    void Arrange(int ownPlace);
    std::optional<Travel> Show(BoardState board, const OwnLook& own);
    void Refresh();
    bool AwaitsGifts() const;
    std::optional<Travel> Begin(BoardState board, const OwnLook& own);
    void SetOut(Travel travel);
    float ChangePodium(int from, int to);
    void ShowOwnPoints(int points);
    void Arrive(Travel travel);
    Podium* ShownPodium() const;
    void BurstAt(int place);
    void PlacePaper();
    void ShowOwnRow();

    engine::Ref<ui::RecyclingList> _list;
    engine::Ref<engine::Rect> _paper;             // below the rows; its upper edge stays in sight
    engine::Ref<engine::CanvasGroup> _upperFade;  // of rows that go behind that edge
    engine::Ref<Podium> _podium;                  // beside the list
    engine::Ref<PlayerRow> _ownRow;               // at the lower edge …
    engine::Ref<engine::CanvasGroup> _ownPlate;   // … with what it lies on
    engine::Ref<engine::Particles> _burst;

    BoardState _board;
    std::vector<PlayerRowState> _rows;  // as they are shown: the own row may be on its way
    OwnLook _own;
    bool _isPodiumBeside = false;
    bool _isOwnRowApart = false;
    engine::RoutineHandle _search;  // for the own row, on the first visit
    engine::RoutineHandle _travel;  // of the own row
    engine::Tween _change;          // of places on the podium
    engine::Tween _fade;
    std::optional<std::pair<BoardState, OwnLook>> _next;  // came while the own row was travelling
};

}  // namespace tournaments
