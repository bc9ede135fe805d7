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

/// The long road of an event's levels. Only rows in sight exist. The view ends above the button at the
/// screen's lower edge, but the map is visible behind the button, too.
class MapRoad final : public engine::Component, public ui::IRowSource {
public:
    void Fields(engine::Visitor& visit);

    /// Shows the road, scrolled to the player's next level.
    void Show(std::shared_ptr<const MapLook> look, MapState state);
    /// Scrolls to this level, counted from the start of the map. `onDone` is always called, even if the road is
    /// told to show something else on the way.
    void GoToLevel(std::uint32_t level, bool isAnimated = true, std::function<void()> onDone = {});

    /// Shows that the next level was won: it lights up, its award disappears, and the level after it becomes
    /// the next one. At the end of a stage, the bridge opens and the map scrolls there. `onDone` is always
    /// called, even if the road is out of sight. The map can't be touched until then.
    void ShowStep(std::function<void()> onDone);
    bool IsShowingStep() const { return _step.Active(); }

    engine::Event<engine::Rect&> LevelTapped;  // the player has tapped the next level, which is here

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
    engine::Ref<engine::Rect> _bar;  // the bar above the road, if there is one
    float _scrollAnimationDuration = 1.5f;  // seconds; the way to the next stage
    engine::Curve _scrollAnimationEase = engine::Ease::InOutCubic;
    float _below = 0;                // height of the map's part that is visible below the view

    std::shared_ptr<const MapLook> _look;
    MapState _state;
    MapLayout _layout;
    float _lastView = 0;
    engine::Tween _travel, _step;
    std::function<void()> _onStepDone;
};

}  // namespace events::map
