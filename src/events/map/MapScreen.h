#pragma once

#include "core/runtime/Deadline.h"
#include "core/runtime/FeatureScope.h"
#include "events/map/view/MapRoad.h"
#include "ui/kit/Countdown.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"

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
    std::shared_ptr<const core::FeatureContent> Content;  // texts, colors, sounds
    std::shared_ptr<const MapLook> Look;
    MapState State;  // as it is now
    MapNews News = MapNews::None;
    engine::Date End;
    bool WithFade = true;
    bool IsFirstVisit = false;  // of any map: the tutorial comes by itself

    // ---- What the player does. Each may close the screen.
    std::function<void(engine::Rect& from)> Play;
    std::function<bool(bool isAsked)> ShowTutorial;  // false: it couldn't be opened
    std::function<void()> Back;
    std::function<bool()> ShowRewards;  // the map has told its news. False: there was nothing to show
    std::function<void()> Closed;
};

/// The screen of a map event: the long road, and a button for its next level.
class MapScreen final : public ui::AbstractWindowViewController, public ui::IOpen<MapScreenData> {
public:
    static void Fields(MapScreen& self, engine::Visitor& visit);

    std::string ScreenId() const override { return "map_simple_event_screen"; }
    void Open(MapScreenData data) override;

protected:
    void OnInit() override;
    void OnSubscribe() override;
    void AfterShow() override;
    void OnUnload() override;

private:
    void ShowBackground();
    void ShowRoad();
    void ShowButton();
    void ShowRewards();
    void ShowTutorial();
    void Act(const std::function<void()>& action);

    engine::Ref<MapRoad> _road;
    engine::Ref<engine::Image> _picture;
    engine::Ref<engine::Node> _scene;
    engine::Ref<core::LocalizedSdfTextField> _title;
    engine::Ref<engine::Node> _time;
    engine::Ref<ui::Countdown> _countdown;
    engine::Ref<ui::QuellAnimatedButton> _back, _info, _play;

    MapScreenData _data;
    core::Deadline _end;
    bool _waitsForTutorial = false;
    bool _hasRewards = false;  // the road has told its part; their popup is still to come
};

}  // namespace events::map
