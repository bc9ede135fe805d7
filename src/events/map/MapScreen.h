#pragma once

#include "events/core/ui/EventScreen.h"
#include "events/map/view/MapRoad.h"

#include <functional>
#include <memory>

namespace events::map {

/// What is new since the player last looked at the map.
enum class MapNews {
    None,
    Level,    // one was won
    Rewards,  // the same, and there is more to show once the map has told it
};

struct MapScreenData {
    EventScreenData Event;
    std::shared_ptr<const MapLook> Look;
    MapState State;  // as it is now
    MapNews News = MapNews::None;

    std::function<void(engine::Rect& from)> Play;
    std::function<bool()> ShowRewards;  // the map has told its news. False: there was nothing to show
};

/// The screen of a map event: the long road, and a button for its next level.
class MapScreen final : public EventScreen, public ui::IOpen<MapScreenData> {
public:
    MapScreen() : EventScreen("map_click") {}
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "map_simple_event_screen"; }
    void Open(MapScreenData data) override;

protected:
    void OnInit() override;
    void OnSubscribe() override;
    void AfterShow() override;

private:
    void ShowBackground();
    void ShowRoad();
    void ShowButton();
    void Play(engine::Rect& from);
    void ShowRewards();

    engine::Ref<MapRoad> _road;
    engine::Ref<engine::Image> _picture;
    engine::Ref<engine::Node> _scene;

    MapScreenData _data;
    bool _waitsForTutorial = false;
    bool _hasRewards = false;  // the road has told its part; their popup is still to come
};

}  // namespace events::map
