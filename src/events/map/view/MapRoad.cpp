#include "events/map/view/MapRoad.h"

#include "engine/tween/Sequence.h"

#include <utility>

namespace events::map {

void MapRoad::Fields(engine::Visitor& visit) {
    VISIT(_list, _scroll, _touches, _bar, _below, _scrollAnimationDuration, _scrollAnimationEase);
}

void MapRoad::Show(std::shared_ptr<const MapLook> look, MapState state) {
    engine::Kill(_step, engine::Finish::Complete);
    _layout = {};  // must be empty first, because it points into the old look
    _look = std::move(look);
    _state = std::move(state);
    _layout = MapLayout::Build(*_look, _state.LevelsByStages);
    _list->SetSource(this);
    _scroll->Changed.RemoveAll(*this);
    // The list of rows must hear of scrolling before the road does, because the list makes the rows.
    _scroll->Changed.Add(*this, &MapRoad::FollowScrolling);
    _lastView = ViewHeight();
    GoToLevel(_state.CurrentLevel(), false);
}

// ---- Scrolling

void MapRoad::GoToLevel(std::uint32_t level, bool isAnimated, std::function<void()> onDone) {
    const float from = Scrolled(), to = _layout.ScrollTo(level, *_look, ViewHeight());
    engine::Kill(_travel, engine::Finish::Complete);  // an earlier way jumps to its end
    if (isAnimated) {
        _travel = engine::To(*this, to, 0.3f, &MapRoad::Scrolled, &MapRoad::ScrollTo)
                      .From(from)
                      .OnComplete(std::move(onDone));
        return;
    }
    ScrollTo(to);
    _list->Changed(0, 0);  // makes the rows, even if the screen isn't shown yet
    if (onDone) onDone();
}

float MapRoad::ViewHeight() const {
    return engine::RectOf(_list->GetNode()).Height() - _below;
}

void MapRoad::ScrollTo(float place) {
    _scroll->StopMovement();
    _scroll->Content->Pos.Y = -_layout.Clamp(place, ViewHeight());
}

void MapRoad::FollowScrolling() {
    for (int row = 0; row < RowCount(); ++row) {
        if (RowAt(row).Kind != MapRowKind::Bridge) continue;
        if (const engine::Node* bridge = _list->NodeOf(row)) {
            Follow(*bridge->Get<MapBridge>(), RowAt(row));
        }
    }
}

void MapRoad::Follow(MapBridge& bridge, const MapRow& row) const {
    const float at = row.Bottom - Scrolled();
    bridge.Follow(at, ViewHeight());
    if (!_bar) return;
    const engine::Vec2 bar = _bar->WorldCorners()[0];
    const engine::Rect& list = engine::RectOf(_list->GetNode());
    bridge.ComeOut(list.GetNode().ToLocal(bar).Y - list.Box().Min().Y - _below - at);
}

/// Keeps the view at the same share of the road when the screen is turned.
void MapRoad::OnResized() {
    if (!_look) return;
    const float before = _layout.Height - _lastView, now = _layout.Height - ViewHeight();
    if (before > 0 && !_step.Active()) ScrollTo(Scrolled() / before * now);
    _lastView = ViewHeight();
}

// ---- Rows

void MapRoad::FillRow(int number, engine::Node& node) {
    const MapRow& row = RowAt(number);
    const bool hasObjects = _look->Background == MapType::WithBackObjects;
    switch (row.Kind) {
    case MapRowKind::BeforeStart:
        return node.Get<MapEdgeRow>()->Show(_look->Meadow, hasObjects);
    case MapRowKind::AfterFinish:
        return node.Get<MapEdgeRow>()->Show(_look->Gate, true);
    case MapRowKind::Bridge: {
        MapBridge& bridge = *node.Get<MapBridge>();
        bridge.Show(row.Stage, _state, *_look);
        return Follow(bridge, row);
    }
    case MapRowKind::Piece: {
        MapPieceRow& piece = *node.Get<MapPieceRow>();
        piece.Show(row, _state, *_look);
        for (const auto& level : piece.Levels()) {
            level->OnClick.RemoveAll(*this);
            level->OnClick.Add(*this, [this, level] { LevelTapped.Raise(engine::RectOf(level->GetNode())); });
        }
    }
    }
}

MapLevel* MapRoad::Find(std::uint32_t level) const {
    const engine::Node* node = _list->NodeOf(_layout.RowOfLevel(level));
    return node ? node->Get<MapPieceRow>()->Find(level) : nullptr;
}

MapBridge* MapRoad::BridgeAbove(std::uint32_t stage) const {
    const engine::Node* node = _list->NodeOf(_layout.BridgeAbove(stage));
    return node ? node->Get<MapBridge>() : nullptr;
}

// ---- The animation of a won level

/// The animation belongs to the road, so it goes on when the rows that it changes are out of sight. Rows that
/// come into sight are drawn in their new state.
void MapRoad::ShowStep(std::function<void()> onDone) {
    constexpr float award = 0.6f, opens = 0.8f;  // the times of parts that are out of sight
    const std::uint32_t won = _state.LevelsWon, next = won + 1, stage = _state.StageOf(won);
    const MapLevel* wonLantern = Find(won);
    const MapBridge* bridgeAbove = BridgeAbove(stage);
    _onStepDone = std::move(onDone);
    _touches->SetEnabled(false);

    engine::Sequence step(*this);
    step.Unscaled().Call([this, won, next] {
        _state.LevelsWon = next;
        _state.Progress = 0;
        MapLevel* lantern = Find(won);
        if (!lantern) return;
        lantern->LightUp();
        lantern->TakeAward();
    });
    step.Wait(wonLantern ? wonLantern->AwardSeconds() : award);
    if (next < _state.Levels()) {
        if (_state.StageOf(next) != stage) {
            step.Call([this, stage] {
                if (MapBridge* bridge = BridgeAbove(stage)) bridge->Unlock();
            });
            step.Wait(bridgeAbove ? bridgeAbove->UntilOpen() : opens);
            step.Append(engine::To(*this,
                _layout.BeginOf(stage + 1, *_look),
                _scrollAnimationDuration,
                &MapRoad::Scrolled,
                [](MapRoad& road, float place) {
                    road.ScrollTo(place);
                    road.FollowScrolling();  // also parts the clouds on a map that is too low to scroll
                }).Ease(_scrollAnimationEase));
        }
        step.Call([this, next] {
            if (MapLevel* lantern = Find(next)) lantern->BecomeNext(_state.StateOf(next), *_look);
        });
    }
    step.OnComplete([this] { FinishStep(); });
    _step = step;
}

void MapRoad::FinishStep() {
    _touches->SetEnabled(true);
    if (const auto done = std::exchange(_onStepDone, nullptr)) done();
}

}  // namespace events::map
