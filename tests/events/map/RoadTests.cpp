#include "banners/RegisterTypes.h"
#include "events/core/RegisterTypes.h"
#include "events/map/MapEvent.h"
#include "events/map/RegisterTypes.h"
#include "events/map/view/MapRoad.h"
#include "events/map/view/MapRows.h"
#include "gallery/events/SampleEvent.h"
#include "tests/ui/kit/KitTest.h"
#include "ui/themes/ThemeManager.h"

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
    const engine::Node* Lantern(std::uint32_t level) const {
        const auto lanterns = _road->GetNode().AllBelow<MapLevel>();
        const auto found = std::ranges::find(lanterns, level, &MapLevel::Level);
        return found == lanterns.end() ? nullptr : &(*found)->GetNode();
    }
    bool HasLantern(std::uint32_t level) const { return Lantern(level) != nullptr; }

    std::shared_ptr<const MapLook> _look;
    engine::Ref<MapRoad> _road;
};

}  // namespace

TEST_F(Road, ALongRoadOpensAtThePlayersLevelWithFewLanterns) {
    Show({7}, 3);
    const std::size_t few = Lanterns();
    Show(std::vector<std::uint32_t>(25, 12), 200);
    EXPECT_LE(Lanterns(), few + 10);
    EXPECT_TRUE(HasLantern(200));
}

TEST_F(Road, ItGoesToAnyLevelAndTellsWhenItIsThere) {
    Show(std::vector<std::uint32_t>(25, 12), 200);
    const float atNext = Scrolled();
    std::string told;
    const auto tell = [&told](const char* level) { return [&told, level] { told += level; }; };
    _road->GoToLevel(5, true, tell("5 "));
    _app.Run(0.2);
    EXPECT_EQ(told, "");
    const float onTheWay = Scrolled();
    _road->GoToLevel(90, true, tell("90 "));
    EXPECT_FLOAT_EQ(Scrolled(), onTheWay) << "it turns round without a jump";
    _app.Run(0.2);
    EXPECT_EQ(told, "5 ");
    _app.Run(0.2);
    EXPECT_EQ(told, "5 90 ");
    EXPECT_TRUE(HasLantern(90));
    _road->GoToLevel(200, false, tell("200"));
    EXPECT_EQ(told, "5 90 200");
    EXPECT_FLOAT_EQ(Scrolled(), atNext);
    EXPECT_TRUE(HasLantern(200));

    const auto aboveMiddle = [this] {
        return engine::MiddleOf(*Lantern(200)).Y - engine::MiddleOf(_road->GetNode()).Y;
    };
    engine::RectOf(_road->GetNode()).SetHeight(400);
    _app.Step();
    ASSERT_TRUE(HasLantern(200));
    EXPECT_NEAR(aboveMiddle(), 0, 100) << "also when the screen is turned";
}

TEST_F(Road, TheNextStepComesWhateverCutsItsAnimationShort) {
    const struct {
        const char* Name;
        std::function<void(MapRoad&)> Cut;
    } cases[] = {
        {"nothing", [](MapRoad&) {}},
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

    Show({7, 8}, 2);
    _road->ShowStep({});
    _app.Run(3);
    EXPECT_TRUE(Lantern(2)->Find("body/face/won")->Active()) << "the won level is lit";
    int taps = 0;
    _road->LevelTapped.Add(*_road, [&taps](engine::Rect&) { ++taps; });
    _app.Tap(*Lantern(3));
    EXPECT_EQ(taps, 1) << "the next one can be played";
}

TEST_F(Road, ALevelThatMustBeBoughtBreathesButCantBeTapped) {
    using enum MapLevelStateType;
    MapLook look = *_look;
    look.LevelNotPurchasedEnoughColor = "um_ev_map_simple_ring"_color;
    _look = std::make_shared<MapLook>(look);
    const struct {
        MapLevelStateType State;
        bool IsSeen, Breathes, CanBeTapped;
        std::string Color;
    } cases[] = {{Hidden, false, false, false, ""},
        {Locked, true, false, false, "level_locked"},
        {Current, true, true, true, "level_next"},
        {NotPurchasedAndEnough, true, true, false, "ring"},
        {NotPurchasedAndNotEnough, true, true, false, "level_locked"}};
    int taps = 0;
    _road->LevelTapped.Add(*_road, [&taps](engine::Rect&) { ++taps; });
    for (const auto& [state, isSeen, breathes, canBeTapped, color] : cases) {
        SCOPED_TRACE(engine::NameOf(state));
        _road->Show(_look,
            {.LevelsByStages = {7},
                .LevelsWon = 3,
                .Progress = 0,
                .MedalsByLevels = {},
                .CurrentLevelState = state});
        _app.Run(0.3);
        const engine::Node* next = Lantern(3);
        ASSERT_TRUE(next);
        EXPECT_EQ(next->Active(), isSeen);
        EXPECT_EQ(next->Find("body")->Scale.X > 1.01f, breathes);
        taps = 0;
        _app.Tap(*next);
        EXPECT_EQ(taps, canBeTapped ? 1 : 0);
        if (!isSeen) continue;
        EXPECT_EQ(next->Find("body/face/unlit/lantern")->Get<engine::Image>()->Color,
            ui::Themes().GetColor("um_ev_map_simple_" + color));
    }
}

}  // namespace events::map
