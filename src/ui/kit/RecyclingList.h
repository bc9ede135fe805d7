#pragma once

#include "engine/input/ScrollView.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"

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
    /// The row comes into sight or has changed. The node served other rows of its kind before, so all of it is
    /// written anew. Its buttons keep what was added to their events: let those ask `RowOf` which row it is.
    virtual void FillRow(int row, engine::Node& node) = 0;
};

/// A scroll view whose rows come from a source and exist only while they are seen: ten thousand cost no more
/// than twenty. In a view that scrolls to the side they are columns. From kit/list:
///   <Node name="list" from="kit/list"><RecyclingList kinds="awards/year; awards/shelf" spacing="16"/></Node>
///
/// A row is as long as the rectangle of its template. One without a length is as long as what it was filled
/// with asks for; until it has been seen, the list guesses.
/// Whatever changes, the rows that are seen keep their place, also under a finger and during a fling.
class RecyclingList final : public engine::Component, public engine::PotentialDrag {
public:
    using Needs = engine::With<engine::ScrollView>;
    static void Fields(RecyclingList& self, engine::Visitor& visit);

    /// The source outlives the list, or is taken back with none. The list begins at row 0.
    void SetSource(IRowSource* source);
    IRowSource* Source() const { return _source; }

    // ---- After the source has changed
    void Refill();  // any of it; as many rows as before keep their places
    void Changed(int row, int count = 1);
    void Added(int row, int count = 1);
    void Removed(int row, int count = 1);
    /// The row now stands there; those between make way. It is seen on its way for as long as it lies within
    /// the view: with `GoTo` in the same time it stays there.
    void Moved(int from, int to, float seconds = 0);

    enum class Place { Start, Middle, End, Nearest };
    /// Brings the row there, as far as the list's ends let it. A finger stops it.
    void GoTo(int row, Place place, float seconds = 0);

    /// None while it isn't seen.
    engine::Node* NodeOf(int row) const;
    /// The row that shows this node or one in it, -1: none.
    int RowOf(const engine::Node& node) const;
    /// All of it lies within the view.
    bool IsInView(int row) const;

    void OnEnable() override;
    void OnResized() override;
    void OnPotentialDrag(engine::PointerEvent&) override { engine::Kill(_travel); }

private:
    struct Cell {
        int Row;
        int Kind;
        engine::Ref<engine::Node> Node;
    };

    std::vector<std::shared_ptr<const engine::Template>> _kinds;
    float _spacing = 0;
    engine::Vec2 _padding;      // before the first and behind the last row
    bool _beginsAtEnd = false;  // row 0 stands at the lower or right end, the others above it

    IRowSource* _source = nullptr;
    std::vector<Cell> _cells;  // seen ones, by row
    engine::Tween _travel;
};

}  // namespace ui
