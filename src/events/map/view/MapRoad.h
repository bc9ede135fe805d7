#pragma once

#include "engine/input/TouchReceiver.h"
#include "events/map/layout/MapLayout.h"
#include "events/map/layout/MapState.h"
#include "events/map/view/MapBridge.h"
#include "events/map/view/MapRows.h"
#include "ui/kit/RecyclingList.h"

#include <functional>
#include <memory>

namespace events::map {

/// The long road of an event's levels, from below. Only what is in sight exists. The view ends above the
/// screen's lower edge, where the button stands; the map goes on behind it.
class MapRoad final : public engine::Component, public ui::IRowSource {
public:
    void Fields(engine::Visitor& visit);

    /// Where the player stands is in sight at once.
    void Show(std::shared_ptr<const MapLook> look, MapState state);
    const MapState& State() const { return _state; }
    void GoToLevel(std::uint32_t level, float seconds = 0);

    /// The next level has been won. It lights up and its award, if it has one, is taken; then the one after
    /// it is the next. At the end of a stage the way on opens first, and the map goes there.
    /// `onDone` comes in any case, also when all of that is out of sight. The player waits for it; with
    /// nothing to come the map can be used meanwhile.
    void ShowStep(std::function<void()> onDone);
    /// The player doesn't want to wait for the rest of it. True if something came of it.
    bool HurryStep();

    engine::Event<engine::Rect&> LevelTapped;  // the next one

    int RowCount() const override { return static_cast<int>(_layout.Rows.size()); }
    int KindOf(int row) const override { return static_cast<int>(RowAt(row).Kind); }
    float LengthOf(int row) const override { return RowAt(row).Height; }
    void FillRow(int row, engine::Node& node) override;

    void OnResized() override;
    void OnDestroy() override { _list->SetSource(nullptr); }

private:
    const MapRow& RowAt(int row) const { return _layout.Rows.at(row); }
    MapLevel* Find(std::uint32_t level) const;
    MapBridge* BridgeAbove(std::uint32_t stage) const;
    float ViewHeight() const;
    float Scrolled() const { return -_scroll->Content->Pos.Y; }
    void ScrollTo(float place);
    void FollowScrolling();
    void Follow(MapBridge& bridge, const MapRow& row) const;
    void FinishStep();

    engine::Ref<ui::RecyclingList> _list;
    engine::Ref<engine::ScrollView> _scroll;
    engine::Ref<engine::TouchReceiver> _touches;
    engine::Ref<engine::Rect> _bar;  // over its upper end, if there is one
    float _below = 0;                // of the screen, below the view

    std::shared_ptr<const MapLook> _look;
    MapState _state;
    MapLayout _layout;
    float _lastView = 0;
    engine::Tween _travel, _step;
    std::function<void()> _onStepDone;
};

}  // namespace events::map
