#pragma once

#include "events/core/ui/EventScreen.h"
#include "events/map/view/MapRoad.h"

#include <functional>
#include <memory>

namespace events::map {

/// What is new since the player last looked at the map.
enum class MapNews {
    None,   // at most a won level that gave nothing
    Gift,   // a level gave something that the popup shows at once
    Award,  // the end of a stage, or another level with an award: first the road shows it, then the popup
};

struct MapScreenData {
    EventScreenData Event;
    std::shared_ptr<const MapLook> Look;
    MapState State;  // the player's progress, with the latest win
    MapNews News = MapNews::None;

    std::function<void(engine::Rect& button)> Play;  // the button may also be a lantern on the road
    // Opens the popup with what the level gave. Returns false if there was nothing to show.
    std::function<bool()> ShowRewards;
};

/// The screen of a map event: a long road, and a button for its next level.
class MapScreen final : public EventScreen, public ui::IOpen<MapScreenData> {
public:
    MapScreen() : EventScreen("map_click") {}
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "map_simple_event_screen"; }
    void Open(MapScreenData data) override;

protected:
    void OnInit() override;
    void OnSubscribe() override { ShowRewards(); }
    void AfterShow() override;

private:
    void ShowBackground();
    void ShowRoad();
    void ShowButton();
    void Play(engine::Rect& button);
    void ShowRewards();

    engine::Ref<MapRoad> _road;
    engine::Ref<engine::Image> _picture;
    engine::Ref<engine::Node> _scene;

    MapScreenData _data;
    bool _waitsForTutorial = false;
    bool _hasRewards = false;  // it is time for the popup with awards, but it hasn't opened yet
};

}  // namespace events::map
