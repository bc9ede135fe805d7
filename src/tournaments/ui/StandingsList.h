#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Particles.h"
#include "engine/run/Routine.h"
#include "tournaments/ui/Podium.h"
#include "ui/kit/RecyclingList.h"

#include <optional>

namespace tournaments {

/// One board: the podium, and the rows below it. The player's own row is always visible: in its place, or at
/// the lower edge. If the player's place has changed since the last visit, the row moves from the old place
/// to the new one.
class StandingsList final : public engine::Component, public ui::IRowSource {
public:
    void Fields(engine::Visitor& visit);

    /// Shows all players in the places where the player saw them last, for a page that isn't visible yet.
    void Prepare(BoardState board, const OwnLook& own);
    /// Call this when the page is visible: the player's own row moves from the place where the player saw it
    /// last, or the list scrolls from its top on the first visit.
    void Open(BoardState board, const OwnLook& own);
    /// Shows new standings. Don't call it while the list is moving.
    void Update(BoardState board, const OwnLook& own);
    /// Scrolls to the player's row.
    void FindPlayer();
    /// Whether the own row is moving, or the list scrolls to it.
    bool IsMoving() const { return _travel.Running() || _search.Running(); }
    /// Stops both. `Open` then shows the own row in its place.
    void Stop();
    /// The visible share of the picture behind the podium, while the paper moves up.
    float SkyAlpha = 1;
    /// On turned tablets the podium is beside the list.
    void SetIsPodiumBeside(bool isBeside);

    // ---- The list's rows
    int RowCount() const override;
    int KindOf(int row) const override;
    void FillRow(int row, engine::Node& node) override;

    void OnLate(float) override;

private:
    struct Travel {
        int From, To;  // places, from 0
    };

    /// The list's row for a place. The places of the podium share one row; -1: the podium is beside the list.
    int RowOf(int place) const;
    int PlaceOf(int row) const;
    int OwnPlace() const;
    void GoTo(int place, float seconds = 0);
    void Arrange(int ownPlace);
    std::optional<Travel> Show(BoardState board, const OwnLook& own);
    void Refresh();
    bool AwaitsGifts() const;
    std::optional<Travel> Begin(BoardState board, const OwnLook& own);
    void SetOut(Travel travel);
    float ChangePodium(int from, int to);
    float CountPoints();
    void Arrive(Travel travel);
    Podium* ShownPodium() const;
    void BurstAt(int place);
    void PlacePaper();
    void ShowOwnRow();

    engine::Ref<ui::RecyclingList> _list;
    engine::Ref<engine::Rect> _paper;             // the paper below the rows; its upper edge stays visible
    engine::Ref<engine::CanvasGroup> _upperFade;  // fades rows that go behind the paper's edge
    engine::Ref<Podium> _podium;                  // the podium beside the list
    engine::Ref<PlayerRow> _ownRow;               // the player's own row at the lower edge
    engine::Ref<engine::CanvasGroup> _ownPlate;   // the background of the player's own row
    engine::Ref<engine::Particles> _burst;

    BoardState _board;
    std::vector<PlayerRowState> _rows;  // the players as they are shown now, while the own row may still move
    OwnLook _own;
    bool _isPodiumBeside = false;
    bool _isOwnRowApart = false;
    engine::RoutineHandle _search;  // scrolls to the player's own row
    engine::RoutineHandle _travel;  // moves the player's own row
    engine::Tween _change;          // counts the own points, then moves the columns of the podium
    engine::Tween _fade;
};

}  // namespace tournaments
