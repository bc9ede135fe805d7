#pragma once

#include "engine/input/ScrollView.h"
#include "engine/layout/LayoutSource.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"

#include <cmath>
#include <cstddef>
#include <memory>
#include <vector>

namespace ui {

/// What a RecyclingList shows. Rows count from 0.
class IRowSource {
public:
    virtual ~IRowSource() = default;
    virtual int RowCount() const = 0;
    /// Which of the list's kinds it is.
    virtual int KindOf([[maybe_unused]] int row) const { return 0; }
    /// How long it is, if that is known before it was seen. 0: the list finds out.
    virtual float LengthOf([[maybe_unused]] int row) const { return 0; }
    /// The row comes into sight or has changed. The node served other rows of its kind before, so all of it
    /// is written anew. Its buttons keep what was added to their events: let that ask `RowOf` which row it
    /// is.
    virtual void FillRow(int row, engine::Node& node) = 0;
};

/// A scroll view whose rows come from a source and exist only while they are seen: ten thousand cost no more
/// than twenty. In a view that scrolls to the side they are columns. From kit/list:
///   <Node name="list" from="kit/list"><RecyclingList kinds="awards/year; awards/shelf" spacing="16"/></Node>
///
/// A row is as long as its template's rectangle. Where that has no length, it is as long as what it was
/// filled with asks for; until it has been seen, the list guesses. Whatever changes before the part that is
/// seen, what is seen stays in its place, also under a finger and during a fling.
class RecyclingList final : public engine::Component, public engine::PotentialDrag {
public:
    using Needs = engine::With<engine::ScrollView>;
    void Fields(engine::Visitor& visit);

    /// The source outlives the list, or is taken back with none. The list begins at row 0.
    void SetSource(IRowSource* source);
    /// Before the first row; the next source has it.
    void SetRoomAtStart(float room) { _padding.X = room; }

    // ---- After the source has changed
    void Changed(int row, int count = 1);
    /// The row now stands there, and those between have made way. Given time, all of them are seen
    /// travelling: with `GoTo` in the same time the row stays in view all along.
    void Moved(int from, int to, float seconds = 0);

    /// NearMiddle: so that no row is cut where the view begins.
    enum class Place { Start, Middle, NearMiddle, End, Nearest };
    /// Brings the row there, as far as the list's ends let it. A finger stops it.
    void GoTo(int row, Place place, float seconds = 0);
    /// It would move nothing.
    bool IsAt(int row, Place place) const { return std::abs(TargetOf(row, place) - Scrolled()) < 0.5f; }

    /// None while it isn't seen.
    engine::Node* NodeOf(int row) const;
    /// The row that this node or one above it shows; -1: none.
    int RowOf(const engine::Node& node) const;
    /// All of it lies within the view.
    bool IsInView(int row) const;

    void OnCreate() override;
    void OnResized() override;
    void OnPotentialDrag(engine::PointerEvent&) override { engine::Kill(_travel); }

private:
    struct Kind {
        float Length = 0;      // of its rows, or what the list guesses
        bool IsFixed = false;  // else each row is measured
        bool IsKnown = false;  // one was measured, and the others are taken to be like it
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
    /// A row on its way to its new place, and those between, which make way.
    struct Journey {
        int Row = -1, First = 0, Last = -1;
        float Way = 0, OthersWay = 0;  // still to go
    };

    // ---- Along the list: units from its beginning, whichever end that is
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

    void HangOn(engine::Rect& rect) const;  // to the edge at which the list begins
    void AddUp(int from);
    void SetLength(int row, float length);
    void GuessLike(int row);
    void Update();
    bool MakeRows(int first, int last);
    void Release(Cell& cell);
    Cell MakeCell(int row);
    void Fill(const Cell& cell);
    void PlaceCells();

    std::vector<std::shared_ptr<const engine::Template>> _templates;
    float _spacing = 0;
    engine::Vec2 _padding;      // before the first and behind the last row
    bool _beginsAtEnd = false;  // row 0 stands at the lower or right end, the others before it

    IRowSource* _source = nullptr;
    engine::Ref<engine::ScrollView> _scroll;
    std::vector<Kind> _kinds;
    std::vector<Row> _rows;
    std::vector<double> _starts;  // of each row, and where one more would begin
    std::vector<Cell> _cells;     // of the rows that are seen
    Journey _journey;
    engine::Tween _moving, _travel;
    int _goal = 0;  // of the travel
};

}  // namespace ui
