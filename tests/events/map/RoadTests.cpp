#include "banners/RegisterTypes.h"
#include "events/core/RegisterTypes.h"
#include "events/map/MapEvent.h"
#include "events/map/RegisterTypes.h"
#include "events/map/view/MapRoad.h"
#include "events/map/view/MapRows.h"
#include "gallery/events/SampleEvent.h"
#include "tests/ui/kit/KitTest.h"

namespace events::map {

namespace {

class Road : public ui::KitTest {
protected:
    Road() {
        banners::RegisterTypes();
        events::RegisterTypes();
        map::RegisterTypes();
        _look = gallery::SampleEvent(MapInfo(), "lantern_road").Get<MapLook>("screen");
        _road = Make<MapRoad>("events/map/road");
    }
    void Show(std::vector<std::uint32_t> stages, std::uint32_t won) {
        _road->Show(_look,
            {.LevelsByStages = std::move(stages), .LevelsWon = won, .Progress = 0, .MedalsByLevels = {}});
        _app.Step();
    }
    float Scrolled() const { return -_road->GetNode().Below<engine::ScrollView>()->Content->Pos.Y; }
    std::size_t Lanterns() const { return _road->GetNode().AllBelow<MapLevel>().size(); }

    std::shared_ptr<const MapLook> _look;
    engine::Ref<MapRoad> _road;
};

}  // namespace

TEST_F(Road, ALongRoadOpensAtThePlayersLevelWithFewLanterns) {
    Show({7}, 3);
    const std::size_t few = Lanterns();
    Show(std::vector<std::uint32_t>(25, 12), 200);
    EXPECT_LE(Lanterns(), few + 10);
    const auto lanterns = _road->GetNode().AllBelow<MapLevel>();
    EXPECT_TRUE(std::ranges::any_of(lanterns, [](const MapLevel* each) { return each->Level() == 200; }));
}

TEST_F(Road, TheNextStepComesWhateverCutsItsAnimationShort) {
    const struct {
        const char* Name;
        std::function<void(MapRoad&)> Cut;
    } cases[] = {
        {"nothing", [](MapRoad&) {}},
        {"the player doesn't want to wait", [](MapRoad& road) { road.HurryStep(); }},
        {"all of it is out of sight",
            [](MapRoad& road) { road.GetNode().Below<engine::ScrollView>()->Content->Pos.Y = 0; }},
        {"the screen is turned", [](MapRoad& road) { road.OnResized(); }},
    };
    for (const auto& [name, cut] : cases) {
        SCOPED_TRACE(name);
        Show({7, 8}, 6);
        int calls = 0;
        _road->ShowStep([&calls] { ++calls; });
        _app.Run(0.5);
        cut(*_road);
        _app.Run(6);
        EXPECT_EQ(calls, 1);
        EXPECT_FLOAT_EQ(Scrolled(), 132 + 488 + 272 + 300 - 30);  // the second stage
        EXPECT_TRUE(_road->GetNode().Get<engine::TouchReceiver>()->Enabled());
    }
}

TEST_F(Road, AShortStageThatOpensShowsItsFirstLevelOnSmallScreensToo) {
    constexpr float bar = 110;  // covers the upper end
    engine::Rect& road = engine::RectOf(_road->GetNode());
    road.Anchors = {{0.5f, 0.5f}, {0.5f, 0.5f}};
    road.SizeDelta = {320, 568};
    Show({7, 2, 8}, 6);
    _road->ShowStep({});
    _app.Run(6);
    const auto lanterns = _road->GetNode().AllBelow<MapLevel>();
    const auto next = std::ranges::find(lanterns, 7u, [](const MapLevel* each) { return each->Level(); });
    ASSERT_NE(next, lanterns.end());
    const float at = _road->GetNode().ToLocal((*next)->GetNode().WorldPosition()).Y;
    EXPECT_GT(at, road.Box().Min().Y);
    EXPECT_LT(at, road.Box().Max().Y - bar);
}

TEST_F(Road, TheLastStepLeadsToTheWholeGate) {
    engine::Rect& road = engine::RectOf(_road->GetNode());
    road.Anchors = {{0.5f, 0.5f}, {0.5f, 0.5f}};
    road.SizeDelta = {320, 568};
    Show({7}, 6);
    _road->ShowStep({});
    _app.Run(6);
    float top = road.Box().Min().Y;
    for (const MapEdgeRow* edge : _road->GetNode().AllBelow<MapEdgeRow>()) {
        const float height = engine::RectOf(edge->GetNode()).Box().Max().Y;
        top = std::max(top, _road->GetNode().ToLocal(edge->GetNode().ToWorld({0, height})).Y);
    }
    EXPECT_NEAR(top, road.Box().Max().Y, 1);
    const float seen = Scrolled();
    Show({7}, 7);
    EXPECT_FLOAT_EQ(Scrolled(), seen) << "and so it is found the next time";
}

}  // namespace events::map
