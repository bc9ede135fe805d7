#include "core/data/ApplicationUtils.h"
#include "events/core/ui/EventBanner.h"
#include "events/core/ui/EventCards.h"
#include "events/core/ui/EventLooks.h"
#include "events/core/ui/EventPopups.h"
#include "events/core/ui/EventVisit.h"
#include "events/map/MapEvent.h"
#include "events/map/MapProgress.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "tests/FullDisk.h"
#include "tests/events/EventKindTest.h"
#include "tests/gameplay/MakeLevel.h"

namespace events::map {

namespace {

class MapEventTest : public EventKindTest<MapProgress> {
protected:
    MapEventTest() : EventKindTest(MapInfo(), "lantern_road") {}

    void Win(int levels) {
        for (int i = 0; i < levels; ++i) {
            const auto level = Progress().NextLevel();
            ASSERT_TRUE(level);
            Event().OnLevel(LevelMoment::Won, *level, 30);
        }
    }
    /// "2/3 level5 stage award502 hints": where the player stands, and what the screen has to tell.
    std::string Now() {
        const EventPosition position = Progress().Position();
        const UnseenStep step = Progress().Unseen();
        const auto next = Progress().NextLevel();
        return std::to_string(position.Stage + 1) + "/" + std::to_string(position.Stages) + " " +
               (next ? next->LevelId : "complete") + (step.IsStageChange ? " stage" : "") +
               (step.Award ? " award" + std::to_string(*step.Award) : "") +
               (step.Rewards.empty() ? "" : " hints");
    }
};

}  // namespace

TEST_F(MapEventTest, LevelsAreWonInOrderAndWhatTheyGiveIsThereAtOnce) {
    _levels.Set("map_simple_balance", {2, 3, 1}, 3);
    Begin();
    EXPECT_EQ(Now(), "1/3 level0");
    const auto hints = Game->Get<gameplay::GameProfileManager>().HintsCount();
    const struct {
        const char* Name;
        int Wins;
        const char* Then;
    } cases[] = {
        {"a level that brings nothing", 1, "1/3 level1"},
        {"the end of a stage", 1, "2/3 level2 stage award501"},
        {"a reward on the way", 1, "2/3 level3 hints"},
        {"to the last stage, which has a single level", 2, "3/3 level5 stage award502"},
        {"all of it: no stage turns any more", 1, "3/3 complete award503"},
    };
    for (const auto& [name, wins, then] : cases) {
        SCOPED_TRACE(name);
        Win(wins);
        EXPECT_EQ(Now(), then);
        Begin();  // also after the game was closed before anybody saw it
        EXPECT_EQ(Now(), then);
    }
    EXPECT_EQ(Game->Get<gameplay::GameProfileManager>().HintsCount(), hints + 2);
    EXPECT_EQ(Event().FinishReason(), FinishReason::Complete);
    EXPECT_EQ(Progress().State().CurrentLevel(), 5u);
    Progress().ApplyWatchedStep();
    EXPECT_EQ(Now(), "3/3 complete");
}

/// An address or a reminder may open the map before any other screen.
TEST_F(MapEventTest, TheRoadShowsAWinAlsoAsTheFirstScreen) {
    _levels.Set("map_simple_balance", {2, 3});
    Begin();
    Win(2);
    core::ProjectContext::GetInstance<ui::IWindowsManager>()->Unload();
    ASSERT_TRUE(Progress().OpenScreen({}));
    EXPECT_EQ(Play("wait 0.4\nexpect @level/award"), "");
}

TEST_F(MapEventTest, TheEndOfTheRoadLeadsToTheMenu) {
    _levels.Set("map_simple_balance", {2});
    Begin();
    Event().ScreenOpened();  // the player knows the tutorial
    Win(2);
    ASSERT_TRUE(Progress().OpenScreen({}));
    EXPECT_EQ(Play("wait @panel/buttons\nsettle\ntap @panel/buttons/first\nsettle\nexpect @play \"Done\"\n"
                   "gone @play \"Level 2\"\ntap @play\nwait @main_screen"),
        "");
}

TEST_F(MapEventTest, OnlyRewardsThatTheGameHasAreInTheLogAsGiven) {
    StagesBalance balance;
    balance.Stages = {{{{.LevelId = "a"}, {.LevelId = "b"}, {.LevelId = "c"}}}};
    balance.Awards = {{.AwardValue = 0, .Level = 3}};
    balance.Rewards = {{EventsRewardType::Coins, 1, 25}, {EventsRewardType::Coins, 2, 30}};
    _levels.Put("map_simple_balance", core::WriteRecord(balance).ValueOr(""));
    Begin();
    const auto logHas = [this](std::string_view text) {
        return std::ranges::any_of(
            NewEvents(), [text](const std::string& event) { return event.find(text) != event.npos; });
    };
    Win(1);
    EXPECT_TRUE(logHas("the game has no Coins"));

    std::uint32_t coins = 0;
    _host->Game.ClaimReward = [&](const EventsReward& reward) {
        coins += reward.Amount;
        return true;
    };
    Progress().ApplyWatchedStep();
    Win(1);
    EXPECT_EQ(coins, 30u);
    EXPECT_TRUE(logHas(R"(message="Coins:30")"));
}

TEST_F(MapEventTest, APackageMayHaveItsOwnPagesForRewards) {
    _levels.Set("map_simple_balance", {2});
    Begin();
    const auto page = [](const char* text) { return engine::ReadTemplate(text, "page").ValueOr(nullptr); };
    gallery::SampleEvent content(MapInfo(), "lantern_road");
    EventAwards looks = *content.Get<EventAwards>("awards");
    looks.CommonRewardPages = {
        {EventsRewardType::Coins, page(R"(<Node name="purse"/>)"), "um_map_simple_title"_text}};
    looks.AwardPageAdditional =
        page(R"(<Node name="shelf"><Node name="award" from="events/ui/award"/></Node>)");
    content.Replace("awards", looks);
    const EventFace face{.Kind = &MapInfo(), .Content = &content, .Awards = {{501, 0}}, .IsComplete = true};
    const std::vector<EventsReward> rewards{{EventsRewardType::Coins, 25}, {EventsRewardType::Custom, 1}};
    EXPECT_FALSE(EventPopups(face).ShowReward({.Rewards = {rewards[1]}}, 1)) << "nobody has a page for it";
    ASSERT_TRUE(EventPopups(face).ShowReward({.Award = 501, .Rewards = rewards}, 1));
    EXPECT_EQ(Play("settle\nexpect @shelf/award\ntap @buttons/first\nsettle\nexpect @purse\n"
                   "expect @count/text \"+25\"\nexpect @panel/text \"Lantern road\"\ntap @buttons/first\n"
                   "settle\ngone @purse"),
        "");
}

TEST_F(MapEventTest, MayHaveSettingsOfItsOwnKind) {
    _settings.PopupSortingOrder = 3;
    _settings.BannerSystemId = 20;
    _settings.SystemId = 30;
    _settings.Kinds = {{.Kind = "map", .UseOpenFade = false, .PopupsSortingIndex = 9}};
    _levels.Set("map_simple_balance", {2});
    Begin();
    const EventFace face = EventFace::Of(Event());
    EXPECT_EQ(face.SortingOrder, 9);
    EXPECT_EQ(MakeEventBanner(face).Id, (banners::QuellWidgetId{20, 108, 7}));
    EXPECT_EQ(MakePromoCard(face, {}).Id, (banners::QuellWidgetId{30, 108, 7}));
    EXPECT_FALSE(EventVisit(Event(), {}).Screen().WithFade);
}

TEST_F(MapEventTest, AnotherBalanceLeavesThePlayerWhereTheyStood) {
    const struct {
        const char* Name;
        std::vector<std::vector<std::uint32_t>> Balances;  // one after the other
        const char* Then;
        std::size_t Awards;
    } cases[] = {
        {"shorter stages", {{2, 2, 4}}, "3/3 level6", 2},
        {"a longer first stage", {{7, 5}}, "2/2 level8", 1},
        {"one that was longer for a while", {{9, 5}, {5, 5}}, "2/2 level6", 1},
        {"one that was shorter for a while", {{3, 5}, {5, 5}}, "2/2 level6", 1},
        {"a single stage", {{9}}, "1/1 level6", 1},
        {"as many levels as were won", {{3, 3}}, "2/2 complete", 2},
    };
    for (const auto& [name, balances, then, awards] : cases) {
        SCOPED_TRACE(name);
        _levels.Set("map_simple_balance", {5, 5});
        Begin();
        Win(6);
        Progress().ApplyWatchedStep();
        for (const auto& stages : balances) {
            _levels.Set("map_simple_balance", stages);
            Begin();
        }
        EXPECT_EQ(Now(), then);
        EXPECT_EQ(Game->Get<awards::AwardsManager>().Export().EventAwardsDict.size(), awards);
        if (const auto next = Progress().NextLevel()) {
            EXPECT_EQ(next->LevelId, "level" + std::to_string(Progress().State().CurrentLevel()));
        }
        Game->Get<core::LocalStorage>().RemoveUserData();
    }
}

TEST_F(MapEventTest, ALevelMayBeWonWhileThePlayersDataAreDeleted) {
    _levels.Set("map_simple_balance", {2, 3, 1});
    Begin();
    Win(2);
    Game->Get<core::LocalStorage>().RemoveUserData();
    Win(1);
    EXPECT_EQ(Progress().Position().LevelsWon, 1u);
}

TEST_F(MapEventTest, PlayersOfASegmentHaveTheirOwnRoadIfThereIsOne) {
    _settings.Kinds = {{.Kind = "map", .Segment = 3}};
    _levels.Set("map_simple_balance", {4});
    _levels.Set("map_simple_balance_3", {6});
    Begin();
    EXPECT_EQ(Progress().Position().Levels, 6u);
    EXPECT_EQ(Event().Segment(), 3);
    _levels.Break("map_simple_balance_3");
    Begin();
    EXPECT_EQ(Progress().Position().Levels, 4u);
    EXPECT_EQ(Event().Segment(), 0);
}

TEST_F(MapEventTest, HowFarALevelCameIsKept) {
    _levels.Set("map_simple_balance", {4});
    Begin();
    EventPlayRequest level = *Progress().NextLevel();
    for (const auto& [told, kept] : {std::pair{0.4f, 0.4f}, {1.5f, 1.0f}, {-0.2f, 0.0f}, {0.7f, 0.7f}}) {
        level.Progress = told;
        Event().OnLevel(LevelMoment::Moved, level, 0);
        EXPECT_EQ(Progress().State().Progress, kept);
    }
    auto& save = Game->Get<gameplay::GameSaveRegistry>().GetManager(
        MapInfo().Mode, std::to_string(Event().Id()) + "/" + level.LevelId);
    save.Init(level.LevelId, gameplay::MakeLevel(2, 1, {{1, 1, 2, 1}}), 3);
    save.MoveComplete();
    Begin();
    EXPECT_EQ(Progress().NextLevel()->Progress, 0.7f);
    Event().OnLevel(LevelMoment::Lost, level, 9);
    EXPECT_EQ(Progress().State().Progress, 0);
}

/// A game that dies meanwhile would forget it, and offer it anew with all that it gives.
TEST_F(MapEventTest, OneThatIsOverIsInOneFileOrTheOther) {
    Start();
    auto& storage = Game->Get<core::LocalStorage>();
    const engine::Path saves = core::ApplicationUtils::OpsSaveDirectory() / SaveFolder;
    const std::unique_ptr<EventStore> store = MapInfo().OpenStore(storage);
    StoredEvents events = store->Read();
    events.Events.emplace_back(EventRecord{.EventId = 7}).Place = EventPlace::Leaving;
    store->Save(events);
    ASSERT_TRUE(storage.Finish());
    const auto before = engine::Files().List(saves);

    std::optional<FullDisk> full(core::ApplicationUtils::SaveDirectory() / "deed");
    _host.emplace(Host());
    _events.emplace(MapInfo(), *_host);
    EXPECT_FALSE(storage.Finish());
    EXPECT_EQ(engine::Files().List(saves), before);
    full.reset();
    EXPECT_TRUE(storage.Finish());
    EXPECT_EQ(MapInfo().OpenStore(storage)->Read().Events.front().Place, EventPlace::Finished);
}

}  // namespace events::map
