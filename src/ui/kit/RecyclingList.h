#pragma once

#include "engine/input/ScrollView.h"
#include "engine/layout/LayoutSource.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"

#include <cmath>
#include <memory>
#include <vector>

namespace ui {

/// Tells a RecyclingList how many rows it has, and fills the visible ones. The first row has the number 0.
class IRowSource {
public:
    virtual ~IRowSource() = default;
    virtual int RowCount() const = 0;
    /// The index of the row's template in the list's `kinds`.
    virtual int KindOf([[maybe_unused]] int row) const { return 0; }
    /// The row's length, if it is known before the row is shown; 0: the list measures the row. A change
    /// of it counts from the next `Recounted` on.
    virtual float LengthOf([[maybe_unused]] int row) const { return 0; }
    /// Fills a row that becomes visible or has changed. The node may have shown another row before, so every
    /// part must be set. Handlers of its buttons stay: they can ask `RowOf` for the present row.
    virtual void FillRow(int row, engine::Node& node) = 0;
};

/// A scroll view whose rows come from a source. Only the visible rows have nodes, so ten thousand rows cost
/// no more than twenty. In a view that scrolls sideways the rows are columns. Its template is kit/list:
///   <Node name="list" from="kit/list"><RecyclingList kinds="awards/year; awards/shelf" spacing="16"/></Node>
///
/// A row is as long as the rectangle of its template. If that has no length, the row is as long as its
/// content needs, and the list guesses until the row is visible. Changes before the visible part never move
/// it, not even under a finger or during a fling.
class RecyclingList final : public engine::Component, public engine::PotentialDrag {
public:
    using Needs = engine::With<engine::ScrollView>;
    void Fields(engine::Visitor& visit);

    /// The source must exist longer than the list, or be replaced by null. The list begins at row 0.
    void SetSource(IRowSource* source);
    /// The room before the first and after the last row. A change counts from the next source on.
    engine::Vec2 Padding;
    /// The length of the rows of this kind, as the rectangle of their template has it.
    float LengthOf(int kind);

    // ---- Functions to call after the source has changed
    void Changed(int row, int count = 1);
    /// To be called when a row has moved, and the rows between its old and its new place have moved aside.
    /// With a time the movement is animated. Call `GoTo` with the same time to keep the row in view.
    void Moved(int from, int to, float seconds = 0);
    /// To be called when there are more or fewer rows. The list stays scrolled to the same place.
    void Recounted();

    /// The place of a row in the view. `NearMiddle` is as near to the middle as possible without a cut row at
    /// the beginning of the view.
    enum class Place { Start, Middle, NearMiddle, End, Nearest };
    /// Scrolls until the row has this place in the view, as far as the list's ends allow. A finger stops the
    /// scrolling, unless it can't scroll the list.
    void GoTo(int row, Place place, float seconds = 0);
    /// Whether the row has this place in the view already, so that `GoTo` would change nothing.
    bool IsAt(int row, Place place) const { return std::abs(TargetOf(row, place) - Scrolled()) < 0.5f; }

    /// The node that shows a row. Null while the row isn't visible.
    engine::Node* NodeOf(int row) const;
    /// The row that contains this node; -1 if there is none.
    int RowOf(const engine::Node& node) const;
    /// Whether the whole row is visible.
    bool IsInView(int row) const;

    void OnCreate() override;
    void OnResized() override;
    void OnPotentialDrag(engine::PointerEvent&) override {
        if (_scroll->Horizontal || _scroll->Vertical) engine::Kill(_travel);
    }

private:
    struct Kind {
        float Length = 0;      // the length of rows of this kind, or a guess
        bool IsFixed = false;  // false: each row of this kind is measured
        bool IsKnown = false;  // one row was measured, and its length is the guess for all others
        std::vector<engine::Ref<engine::Node>> Idle;
    };
    struct Row {
        int Kind;
        float Length;
        bool IsKnown;
    };
    struct Cell {
        int Row;
        int Kind;
        engine::Ref<engine::Node> Node;
    };
    /// The movement of a row to a new place, and of the rows between, which move aside.
    struct Journey {
        int Row = -1, First = 0, Last = -1;
        float Way = 0, OthersWay = 0;  // the distance that is left, for the moving row and for the others
    };

    // ---- Positions: units from the beginning of the list, at any side of the screen
    bool IsHorizontal() const { return _scroll->Horizontal; }
    engine::Axis Axis() const { return IsHorizontal() ? engine::Axis::Horizontal : engine::Axis::Vertical; }
    float Along(engine::Vec2 v) const { return IsHorizontal() ? v.X : v.Y; }
    float Direction() const { return IsHorizontal() != _beginsAtEnd ? 1.0f : -1.0f; }
    float ViewLength() const { return Along(Get<engine::Rect>()->Size()); }
    float Scrolled() const { return -Direction() * Along(_scroll->Content->Pos); }
    void ScrollBy(float way);
    float ShownAt(int row) const;
    float TargetOf(int row, Place place) const;

    Kind& KindAt(int kind) { return _kinds.at(kind); }
    Row& RowAt(int row) { return _rows.at(row); }
    const Row& RowAt(int row) const { return _rows.at(row); }
    double StartOf(int row) const { return _starts.at(row); }

    void HangOn(engine::Rect& rect) const;  // fixes the rectangle to the edge at which the list begins
    void AddUp(int from);                   // finds the new places of this row and all later ones
    void SetLength(int row, float length);
    /// Takes the length of the first measured row of a kind as the guess for all others of this kind.
    void GuessLike(int measured);
    void Update();
    bool MakeRows(int first, int last);
    void Release(Cell& cell);
    Cell MakeCell(int row);
    void Fill(const Cell& cell);
    void PlaceCells();

    std::vector<std::shared_ptr<const engine::Template>> _templates;
    float _spacing = 0;
    bool _beginsAtEnd = false;  // row 0 is at the lower or right end, and the others are before it

    IRowSource* _source = nullptr;
    engine::Ref<engine::ScrollView> _scroll;
    std::vector<Kind> _kinds;
    std::vector<Row> _rows;
    // The places where the rows start, and at last the place where the last row ends.
    std::vector<double> _starts;
    std::vector<Cell> _cells;  // the nodes of the visible rows
    Journey _journey;
    engine::Tween _moving, _travel;
    int _goal = 0;  // the row to which the list scrolls
};

}  // namespace ui
