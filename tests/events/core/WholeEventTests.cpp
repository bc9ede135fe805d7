#include "awards/AwardsFacade.h"
#include "awards/server/AwardPictures.h"
#include "awards/state/AwardsManager.h"
#include "core/storage/LocalStorage.h"
#include "engine/base/Format.h"
#include "engine/data/ValueText.h"
#include "engine/debug/Player.h"
#include "engine/device/Device.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Scenes.h"
#include "events/core/api/EventsController.h"
#include "events/core/levels/EventsAdapterLevels.h"
#include "events/core/reports/EventDeeplinks.h"
#include "events/core/reports/EventReminders.h"
#include "events/core/ui/EventColorNames.h"
#include "events/core/ui/EventPopups.h"
#include "events/map/MapEvent.h"
#include "events/map/MapProgress.h"
#include "events/preparation/PreparationProgress.h"
#include "gameplay/board/GameBoard.h"
#include "gameplay/board/ReleaseRules.h"
#include "gameplay/levels/CoreGameGameProgress.h"
#include "gameplay/modes/ILevelOutcome.h"
#include "gameplay/records/GameProfileManager.h"
#include "services/modes/IGameScreens.h"
#include "shell/startup/OpenWindow.h"
#include "tests/FeatureTest.h"
#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

namespace events {
namespace {

/// The map that ships, in the real game, from its offer to its end.
struct LanternRoad : FeatureTest {
    LanternRoad() {
        Start();
        EXPECT_EQ(Play("server /liveops only lantern_road"), "");
        StartAnew();
    }

    /// Ten won levels open the event.
    void WinTenLevels() {
        auto& profile = Game->Get<gameplay::GameProfileManager>();
        profile.SetLevelsCompleted(gameplay::GameMode::Default, 10);
        services::Screens().OpenMenu();
        Settle();
    }
    /// None: it has ended.
    LiveEvent* Event() {
        for (const auto& event : Game->Get<EventsController>().Events()) {
            if (event && event->Info().Name == "map") return event.Get();
        }
        return nullptr;
    }
    std::optional<GeneralState> State() { return Event() ? std::optional(Event()->State()) : std::nullopt; }
    void StartAnew(double secondsLater = 1) {
        Restart(secondsLater);
        Settle();
    }
    std::uint32_t LevelsWon() { return Event() ? Event()->Progress().Position().LevelsWon : 0; }
    std::uint32_t Hints() { return Game->Get<gameplay::GameProfileManager>().HintsCount(); }
    std::size_t Awards() { return Game->Get<awards::AwardsManager>().EventAwards().size(); }
    /// How often the player is told on the menu that the time is up. Other features may speak first.
    std::ptrdiff_t TimesToldOver() {
        constexpr std::string_view told = "type=\"map_simple_finish_lose\" placement";
        std::ptrdiff_t times = 0;
        while (true) {
            times += std::ranges::count_if(
                NewEvents(), [&](const std::string& event) { return event.find(told) != std::string::npos; });
            if (!engine::FindShown("panel")) return times;
            EXPECT_EQ(Play("back\nsettle"), "");
        }
    }
};

TEST_F(LanternRoad, GoesOnWhereItWasAfterARestartInEachState) {
    ASSERT_TRUE(Event());
    EXPECT_EQ(State(), GeneralState::Idle) << "ten levels open it";
    StartAnew();
    EXPECT_EQ(State(), GeneralState::Idle);

    WinTenLevels();
    EXPECT_EQ(State(), GeneralState::Active);
    const std::uint32_t id = Event()->Id(), began = Event()->StartDate();
    StartAnew(OneDay);
    EXPECT_EQ(Event()->StartDate(), began);

    const std::uint32_t hints = Hints();
    ASSERT_EQ(Play("event map\nwin 7"), "");
    StartAnew();
    EXPECT_EQ(LevelsWon(), 7u);
    EXPECT_EQ(Hints(), hints + 1) << "the fourth level gives one";
    EXPECT_EQ(Awards(), 1u) << "the first road gives its lantern";

    NewEvents();
    Quit();
    std::ofstream(Data() + "/plugins/crashes_in_a_row") << "1 0";
    std::ofstream(Data() + "/plugins/new_crash") << "0 as a test";
    StartAnew(7 * OneDay);
    EXPECT_EQ(TimesToldOver(), 0) << "after two crashes the game opens no packages, but keeps them";
    StartAnew();
    EXPECT_EQ(TimesToldOver(), 1) << "the time is up";
    StartAnew();
    EXPECT_EQ(TimesToldOver(), 0) << "it was told";
    EXPECT_FALSE(Game->Get<EventsController>().Find(108, id)) << "next week's is another one";
    EXPECT_EQ(Awards(), 1u) << "what was won stays";
}

TEST_F(LanternRoad, ItsAwardsCanBeSeenWithoutANetwork) {
    StartAnew();  // by now the catalog knows them
    const auto award = Event()->Offer().Awards.at(0).AwardId;
    ASSERT_EQ(Play("offline"), "");
    awards::AwardPictures::Picture found;
    Game->Get<awards::AwardPictures>().Get(
        award, awards::AwardResourceType::Thumbnail, [&](auto picture) { found = std::move(picture); });
    Settle();
    EXPECT_TRUE(found);
}

TEST_F(LanternRoad, ALevelThatOutlastsTheEventStillCounts) {
    WinTenLevels();
    ASSERT_EQ(Play("event map\nwin 3"), "");
    ASSERT_EQ(Play("tap @play\nwait @game_window\nwait 3\nrelease\nbackground 8d\nwait 2"), "");
    const std::uint32_t hints = Hints();
    EXPECT_EQ(Event()->FinishReason(), FinishReason::Timeout);
    ASSERT_EQ(Play("solve\nwait @buttons/continue\nwait 3"), "");
    EXPECT_EQ(LevelsWon(), 4u);
    EXPECT_EQ(Hints(), hints + 1);

    NewEvents();
    services::Screens().OpenMenu();
    Settle();
    EXPECT_EQ(TimesToldOver(), 1);
    EXPECT_FALSE(Event()) << "its banner has left";
}

TEST_F(LanternRoad, WhoIsThereWhenTheTimeRunsOutPlaysOn) {
    const struct {
        const char *Event, *Kind, *Then, *Told;
    } cases[] = {{"lantern_road",
                     "map",
                     "wait @map_simple_event_screen\nwait 2\ntap @play\nwait @game_window\nwait 3\nsolve\n"
                     "wait @buttons/continue\nwait 3\ntap @buttons/continue\n"
                     "wait @map_simple_event_screen\nwait 2\nback",
                     "The lanterns rest"},
        {"sea_mail",
            "postcard",
            "wait @promo_popup\nsettle\nback",  // the tournament invites first
            "Back in port"}};
    for (const auto& [event, kind, then, told] : cases) {
        SCOPED_TRACE(event);
        ASSERT_EQ(Play(std::string("server /liveops now ") + event), "");
        StartAnew();
        ASSERT_EQ(Play(std::string("event ") + kind + "\nwin 0\nbackground 7d\nwait 1\ntap @play"), "");
        ASSERT_EQ(Play("wait @game_window\nwait 3\nsolve\nwait @buttons/continue\nwait 3"), "");
        ASSERT_EQ(Play(std::string("tap @buttons/continue\n") + then), "");
        ASSERT_EQ(Play("wait @main_screen\nsettle"), "");
        EXPECT_EQ(Play(std::string("expect @finish_popup \"") + told + "\""), "");
    }
}

TEST_F(LanternRoad, ALevelIsPlayedToItsEndThoughItsEventHasGone) {
    const struct {
        const char *Event, *Kind, *Goes;
    } cases[] = {{"lantern_road", "map", "background 12d"},
        {"garden_party", "preparation", "server /liveops remove garden_party\nbackground 3h"}};
    for (const auto& [event, kind, goes] : cases) {
        SCOPED_TRACE(event);
        ASSERT_EQ(Play(std::string("server /liveops now ") + event), "");
        StartAnew();
        ASSERT_EQ(
            Play(std::string("event ") + kind + "\nwin 0\ntap @play\nwait @game_window\nwait 3\nrelease"),
            "");
        ASSERT_EQ(Play(std::string(goes) + "\nwait 3"), "");
        EXPECT_EQ(
            Play("release\nsolve\nwait @buttons/continue\nwait 3\ntap @buttons/continue\nwait @main_screen"),
            "");
    }
}

TEST_F(LanternRoad, ALevelCountsThoughItsPartyHasBegunAnew) {
    ASSERT_EQ(Play("server /liveops now garden_party"), "");
    StartAnew();
    ASSERT_EQ(Play("event preparation\nwin 0\ntap @play\nwait @game_window\nwait 3\nrelease\n"
                   "server /liveops only lantern_road\nbackground 3h\nwait 3\n"
                   "server /liveops now garden_party\nbackground 3h\nwait 3\nsolve\nwait @buttons/continue"),
        "");
    std::string won;
    for (const auto& event : Game->Get<EventsController>().Events()) {
        if (event->Info().Target == "preparation")
            won += std::to_string(event->Progress().Position().LevelsWon);
    }
    EXPECT_EQ(won, "1");
}

TEST_F(LanternRoad, WhatTheMenuTellsIsSeenThoughTheEventGoesAsALevelOpens) {
    WinTenLevels();
    ASSERT_EQ(Play("event map\nwin 0\ntap @play\nwait 0.1"), "");
    NewEvents();
    Event()->Remove();
    ASSERT_EQ(Play("wait @game_window"), "");
    const auto isMenu = [](const std::string& event) { return event.starts_with("g_screen "); };
    EXPECT_TRUE(std::ranges::none_of(NewEvents(), isMenu)) << "it doesn't open behind the cover";
}

/// Three arrows bounce at once.
TEST_F(LanternRoad, ALevelIsLostOnceAndGoesOnAfterAVideo) {
    WinTenLevels();
    ASSERT_EQ(Play("event map\nwin 0\ntap @play\nwait @game_window\nwait 3\nrelease\nwait 1"), "");
    const auto* board = engine::FindFirst<gameplay::GameBoard>();
    std::string taps;
    for (int arrow = 0, blocked = 0; blocked < 3 && arrow < board->Rules()->ArrowCount(); ++arrow) {
        if (!board->Rules()->FindBlocker(arrow)) continue;
        const engine::Vec2 point =
            board->ScreenPointOf(board->Rules()->Dots(arrow)[0]) / engine::Device().Scale();
        taps += engine::Format("tap {0} {1}\n", point.X, point.Y);
        ++blocked;
    }
    NewEvents();
    ASSERT_EQ(Play(taps + "wait 3"), "");
    EXPECT_EQ(std::ranges::count_if(
                  NewEvents(), [](const std::string& event) { return event.starts_with("lo_level_lose"); }),
        1);
    EXPECT_EQ(Play("tap @ad_button\nwait @native_screen\nwait 6\ntap @native_screen/card/first\nwait 2\n"
                   "back\nsettle\nexpect @play \"Continue\""),
        "");

    // The next video opens so late that the level was begun again and won.
    const std::string late = Data() + "/late.json";
    ASSERT_TRUE(engine::Files().Write(late, R"({"rewarded": {"opensAfter": 40}})"));
    ASSERT_EQ(Play("win 1\nanswers com.quellmoor.ads.jbridge.AdsPlugin " + late +
                   "\ntap @play\nwait @game_window\nwait 4\nrelease\nmistake\nmistake\nmistake\nwait 2\n"
                   "tap @ad_button\nwait 11\ntap @panel/cancel\nwait 4"),
        "");
    board = engine::FindFirst<gameplay::GameBoard>();
    for (int arrow = 0; arrow < board->Rules()->ArrowCount(); ++arrow)
        EXPECT_TRUE(board->Rules()->IsOnField(arrow)) << "a level that begins again has all its arrows";
    ASSERT_EQ(Play("solve\nwait @native_screen\nwait 6\ntap @native_screen/card/first\nwait 1\n"
                   "tap @buttons/continue\nsettle"),
        "");
    EXPECT_EQ(Play("expect @play \"Play\""), "") << "nobody has begun the next one";
}

TEST_F(LanternRoad, ACardGoesWithItsEvent) {
    EXPECT_TRUE(Play("server /liveops now garden_party pints").ends_with("calendar.xml has no such row"));
    ASSERT_EQ(Play("server /liveops now garden_party"), "");
    StartAnew();
    ASSERT_EQ(Play("event preparation\nwin 0\nback\nwait @main_screen\nsettle\nwin_next 1\nsettle"), "");
    EXPECT_EQ(Play("expect @promo/texts/title#2 \"Garden party\""), "") << "below the tournament";
    const auto log = NewEvents();
    const auto seen =
        std::ranges::find_if(log, [](const std::string& event) { return event.starts_with("lo_widget "); });
    ASSERT_NE(seen, log.end());
    EXPECT_NE(seen->find(R"(type="promo" state="active" position="2" stage=0)"), seen->npos) << *seen;
    Game->Get<EventsController>().SetupWidgetLogic({});
    EXPECT_EQ(Play("win_next 1\nsettle\ngone @promo/texts/title \"Garden party\""), "");
    Game->Get<EventsController>().SetupWidgetLogic(EventKindSettings().Cards, 101);
    EXPECT_EQ(Play("win_next 1\nsettle\nexpect @promo/texts/title#2 \"Garden party\""), "");
    EXPECT_EQ(Play("server /liveops remove garden_party\nbackground 3h\nsettle\ngone @promo/texts/title "
                   "\"Garden party\""),
        "");
}

/// Its stages count from 0, and every report of what the player does says where the progress comes from.
TEST_F(LanternRoad, APartyIsInTheLogInItsOwnWords) {
    ASSERT_EQ(Play("server /liveops now garden_party"), "");
    StartAnew();
    ASSERT_EQ(Play("event preparation\nwin 0\nback\nwait @main_screen\nsettle"), "");
    NewEvents();
    ASSERT_EQ(Play("tap @banners/strip/slots/banner/banner/touch\nwait @play\nwait 3\ntap @play\n"
                   "wait @game_window\nwait 3\nsolve\nwait 1"),
        "");
    const auto log = NewEvents();
    const std::pair<std::string, const char*> expected[] = {{"lo_banner_click ", R"(state="ready")"},
        {"lo_screen ", R"(placement="banner")"},
        {"lo_screen_action ", R"(action="play")"},
        {"lo_level_start ", " stage=0 "},
        {"lo_level_finish ", " stage=1 "}};
    for (const auto& [name, words] : expected) {
        const auto told = std::ranges::find_if(
            log, [&name = name](const std::string& event) { return event.starts_with(name); });
        ASSERT_NE(told, log.end()) << name;
        EXPECT_NE(told->find(words), told->npos) << *told;
        EXPECT_NE(told->find(R"(lo_progress_source="unique_levels")"), told->npos) << *told;
    }
}

/// Only its pictures are missing: each won level goes on counting, and a tap waits for them.
TEST_F(LanternRoad, APartyGoesOnWithoutItsPictures) {
    ASSERT_EQ(Play("server /liveops now garden_party levels"), "");
    WinTenLevels();
    StartAnew();
    constexpr const char* toItsBanner = "wait @main_screen\nsettle\ndrag 320 450 40 450\nwait 1";
    ASSERT_EQ(Play("event preparation\nwin 0\nback"), "");
    ASSERT_EQ(Play(toItsBanner), "") << "only a banner that was seen stays without its pictures";
    Quit();
    const std::filesystem::path files = Data();
    int removed = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(files)) {
        const bool isOne = file.path().parent_path().filename() == "packages-save" &&
                           file.path().filename().string().starts_with("2_");
        removed += isOne && std::filesystem::remove(file.path());
    }
    ASSERT_GT(removed, 0);
    Server.SetFaults("/liveops/network", {{.Status = 404}}, true);
    StartAnew();
    const auto won = [this] {
        for (const auto& event : Game->Get<EventsController>().Events()) {
            if (event && event->Info().Target == "preparation") return event->Progress().Position().LevelsWon;
        }
        return 99u;
    };
    EXPECT_EQ(won(), 0u);
    ASSERT_EQ(Play("win_next 1\nsettle"), "");
    EXPECT_EQ(won(), 1u);
    services::Screens().OpenMenu();
    ASSERT_EQ(Play(toItsBanner), "");
    ASSERT_EQ(Play("tap @banners/strip/slots/banner/banner/touch\nsettle"), "");
    EXPECT_EQ(Play("expect @popup \"That didn’t work\""), "");
    Server.SetFaults("/liveops/network", {});
}

TEST_F(LanternRoad, APartyThatComesAgainGivesACupOfItsOwn) {
    ASSERT_EQ(Play("server /liveops now garden_party"), "");
    for (const std::size_t cups : {1u, 2u}) {
        StartAnew(50 * OneDay);
        ASSERT_EQ(Play("event preparation\nwin 27\nsettle"), "");
        EXPECT_EQ(Awards(), cups);
    }
    for (const auto* award : Game->Get<awards::AwardsManager>().EventAwards()) {
        EXPECT_TRUE(Game->Get<awards::AwardsFacade>().Catalog().Find(award->Id)) << award->Id;
    }
}

TEST_F(LanternRoad, BeginsAnewForWhoeverDeletesTheirData) {
    WinTenLevels();
    ASSERT_EQ(Play("event map\nwin 2\ntap @play\nwait @game_window\nwait 3\nrelease"), "");
    Game->Get<core::LocalStorage>().RemoveUserData();
    ASSERT_EQ(Play("solve\nwait @buttons/continue\nwait 3\ntap @buttons/continue\nwait @main_screen"), "");
    EXPECT_EQ(State(), GeneralState::Idle);
    EXPECT_EQ(LevelsWon(), 0u);
    WinTenLevels();
    EXPECT_EQ(dynamic_cast<map::MapProgress&>(Event()->Progress()).State().Progress, 0);
    ASSERT_EQ(Play("event map\nwin 1"), "");
    Server.SetFaults("/liveops/api", {{.Status = 503}}, true);
    StartAnew();
    EXPECT_EQ(LevelsWon(), 1u) << "it goes on without its server";
}

/// The fourth level gives a hint, the seventh an award. The game dies at any moment after a win.
TEST_F(LanternRoad, NothingIsLostOrGivenTwiceWhateverIsKilled) {
    WinTenLevels();
    ASSERT_EQ(Play("event map\nwin 3"), "");
    const std::uint32_t hints = Hints();
    for (const int milliseconds : {0, 5, 20, 60, 120, 250}) {
        SCOPED_TRACE(milliseconds);
        Quit();
        DieInProgram(Data(),
            "wait @main_screen\nwait 2\nevent map\nwin 0\ntap @play\nwait @game_window\nwin_and_die " +
                std::to_string(milliseconds));
        StartAnew();
        const std::uint32_t won = LevelsWon();
        EXPECT_EQ(Game->Get<gameplay::GameProfileManager>().GetLevelsCompleted(map::Mode), won);
        EXPECT_EQ(Hints(), hints + (won >= 4 ? 1 : 0));
        EXPECT_EQ(Awards(), won >= 7 ? 1u : 0u);
    }
    EXPECT_GT(LevelsWon(), 4u);
}

TEST_F(LanternRoad, AKindThatIsOffBeginsNothingAndAHiddenOneGoesOnUnseen) {
    constexpr const char* banner = "banner/card/art/picture";
    ASSERT_EQ(Play("events map off"), "");
    WinTenLevels();
    EXPECT_EQ(State(), GeneralState::Idle);
    ASSERT_EQ(Play("events map on\nsettle"), "");
    EXPECT_EQ(State(), GeneralState::Active);
    EXPECT_TRUE(engine::FindShown(banner));
    NewEvents();
    ASSERT_EQ(Play("events map hidden\nsettle"), "");
    EXPECT_FALSE(engine::FindShown(banner));
    EXPECT_NE(engine::Join(NewEvents(), "\n").find(R"(lo_type="map" state="off_temp")"), std::string::npos)
        << "the makers see it";
    EXPECT_EQ(Game->Get<EventsController>().GetEventsInfos().size(), 1u);
    ASSERT_EQ(Play("events map shown\nsettle"), "");
    EXPECT_TRUE(engine::FindShown(banner));
}

TEST_F(LanternRoad, GoesOnBesideAnotherKindAndAfterItsOwnWasSwitchedOff) {
    WinTenLevels();
    ASSERT_EQ(Play("event map\nwin 1\nserver /liveops all\nevent postcard\nwin 0"), "");
    EXPECT_EQ(LevelsWon(), 1u);
    StartAnew();
    EXPECT_EQ(LevelsWon(), 1u);
    EXPECT_EQ(Game->Get<EventsController>().Events().size(), 2u);

    Assets = engine::Path(Data()) / "assets";
    ASSERT_TRUE(engine::Files().Write(
        Assets / "standins" / "ConfigPlugin.json", R"({"config": {"events_map_simple_enabled": 0}})"));
    StartAnew();
    EXPECT_FALSE(Event());
    Assets.clear();
    StartAnew();
    EXPECT_EQ(LevelsWon(), 1u);
}

TEST_F(LanternRoad, MayUseTheGamesOwnLevels) {
    WinTenLevels();
    const auto& won = Game->Get<gameplay::CoreGameGameProgress>().CompletedLevelsIds();
    const auto before = won;
    std::set<std::int32_t> levels;
    for (const std::uint32_t number : {1u, 2u}) {
        EventsAdapterLevels::RequestLevelStart(*Event(),
            {.LevelMode = EventLevelMode::Universal, .LevelNum = number, .LevelId = "not in the package"});
        ASSERT_EQ(Play("wait @game_window\nwait 3"), "");
        levels.insert(Game->Get<gameplay::ILevelOutcome>().CurrentGame()->LevelData()->Id);
        ASSERT_EQ(Play("solve\nwait @buttons/continue\nsettle"), "");
    }
    EXPECT_EQ(levels.size(), 2u) << "each level of the event is another one";
    EXPECT_EQ(won, before) << "the game goes on where it was";
}

TEST_F(LanternRoad, RemindsOfItselfOnceADay) {
    WinTenLevels();
    const auto reminders = [this] {
        std::vector<std::string> times;
        for (const auto& reminder : EventReminders(Game->Get<EventsController>()).GetNotifications()) {
            EXPECT_FALSE(reminder.Title.empty() || reminder.Body.empty());
            times.push_back(reminder.TimeToShow.Format("dd HH:mm"));
        }
        return times;
    };
    using Times = std::vector<std::string>;
    EXPECT_EQ(reminders(), (Times{"14 11:24", "15 18:58", "16 18:58", "18 18:58"}));
    Game->App.Time().Advance(9 * OneHour + 34 * 60);
    EXPECT_EQ(reminders().front(), "14 20:58") << "the latest time for a reminder";
    ASSERT_EQ(Play("event map\nwin 1"), "");
    EXPECT_EQ(reminders(), (Times{"15 18:58", "16 18:58", "18 18:58", "20 18:58"}))
        << "who plays needs no call to the start, but one before the end";
}

TEST_F(LanternRoad, OpensByAnAddress) {
    WinTenLevels();
    const std::string id = std::to_string(Event()->Id());
    const std::pair<std::string, bool> addresses[] = {{"fletchwork://postcards", false},
        {"fletchwork://map?eventid=1", false},
        {"fletchwork://map?eventid=" + id, true},
        {"fletchwork://map", true}};
    EventDeeplinks deeplinks(Game->Get<EventsController>());
    for (const auto& [address, opens] : addresses) {
        SCOPED_TRACE(address);
        EXPECT_EQ(deeplinks.TryOpenDeeplink(address), opens);
        Settle();
        EXPECT_EQ(Event()->IsScreenOpen(), opens);
        services::Screens().OpenMenu();
        Settle();
    }
}

/// As the calendar has them, for somebody who looks in every day, but only plays levels.
struct Events : FeatureTest {};
TEST_F(Events, ComeOneAfterTheOther) {
    Assets.clear();
    Start();
    Game->Get<gameplay::GameProfileManager>().SetLevelsCompleted(gameplay::GameMode::Default, 30);
    std::vector<std::string> seen;
    for (int visit = 0; visit < 28; ++visit) {
        Restart(OneDay);
        Settle();
        services::Screens().OpenMenu();
        Settle();
        std::vector<std::string> on;
        for (const auto& event : Game->Get<EventsController>().Events()) {
            if (!event) continue;
            if (event->State() == GeneralState::Active) on.push_back(event->Meta().AnalyticsId);
        }
        ASSERT_LE(on.size(), 1u);
        if (!on.empty() && (seen.empty() || seen.back() != on.front())) seen.push_back(on.front());
    }
    EXPECT_EQ(seen, (std::vector<std::string>{"garden_party", "lantern_road", "sea_mail", "garden_party"}));
}

/// A party in which each arrow counts, under settings of its own.
struct PartyOfPoints : FeatureTest {
    /// The first level is won. What the event has then, and what the log has heard of the level.
    std::pair<std::uint32_t, std::string> Play(
        const std::string& settings, const std::function<void(gameplay::IGameData&)>& during = {}) {
        Assets = engine::Path(Data()) / "assets";
        std::filesystem::create_directories(Assets / "events");
        std::ofstream(Assets / "events/settings.xml")
            << R"(<EventsSettings configUrl="http://servers.test/liveops/api/v2/event_core")"
            << R"( networksUrl="http://servers.test/liveops/api/v2/coord"><kinds><item kind="holiday" )"
            << settings << "/></kinds></EventsSettings>";
        Start();
        EXPECT_EQ(FeatureTest::Play("server /liveops only garden_party points"), "");
        Restart();
        EXPECT_EQ(FeatureTest::Play("wait @game_window\nwait 4"), "");
        if (during) during(*Game->Get<gameplay::ILevelOutcome>().CurrentGame());
        EXPECT_EQ(FeatureTest::Play("solve\nwait 1"), "");
        std::string log;
        for (const std::string& event : NewEvents()) {
            if (event.starts_with("lo_level_")) log += event + "\n";
        }
        const auto& controller = Game->Get<EventsController>();
        EXPECT_EQ(controller.GetEventsInfos().at(0).AvailableLevels, 0u) << "it has points, not levels";
        return {controller.Events().at(0)->Progress().Position().LevelsWon, log};
    }
};

TEST_F(PartyOfPoints, TellsTheLogOfEachLevelIfItsSettingsSaySo) {
    const auto [points, log] = Play(R"(pointsModes="Default" reportsPointsLevels="true")");
    EXPECT_GT(points, 1u);
    EXPECT_NE(log.find("lo_level_start"), log.npos) << log;
    EXPECT_NE(log.find("score_earned=" + std::to_string(points)), log.npos) << log;
}

TEST_F(PartyOfPoints, TellsTheLogWhatTheGamePassesForIt) {
    const auto [points, log] =
        Play(R"(pointsModes="Default" reportsPointsLevels="true")", [](gameplay::IGameData& game) {
            game.EventData[101] = preparation::EventPreparationLevelAdditionalData{
                .TimeSec = 77, .Boosters = {{"hint", "2"}, {"bomb", "0"}}, .Score = 500};
        });
    for (const char* value : {" time_1s=77 ", R"( boosters="hint:2,bomb:0" )", "score_earned=500"}) {
        EXPECT_NE(log.find(value), log.npos) << value << " in " << log;
    }
}

TEST_F(PartyOfPoints, LeavesOutModesThatItsSettingsDoNotName) {
    const auto [points, log] = Play(R"(pointsModes="DailyChallenge")");
    EXPECT_EQ(points, 0u);
    EXPECT_EQ(log, "");
}

/// With one word, and a picture of it needs no script.
struct EventToOpen : FeatureTest {};
TEST_F(EventToOpen, ComesWithoutPlayingUpToIt) {
    for (const char* screen : {"map_event", "postcard_event", "preparation_event"}) {
        SCOPED_TRACE(screen);
        Start({}, {.Open = screen});
        EXPECT_TRUE(shell::LetFirstScreenAppear());
        EXPECT_TRUE(std::ranges::any_of(Game->Get<EventsController>().Events(),
            [](const auto& event) { return event && event->IsScreenOpen(); }));
    }
}

TEST_F(EventToOpen, ItsScreenFollowsWhenTheMakersChangeItsTime) {
    Start({}, {.Open = "preparation_event"});
    ASSERT_TRUE(shell::LetFirstScreenAppear());
    LiveEvent& event = *Game->Get<EventsController>().Events().at(0);
    MasterConfigEvent offer = event.Offer();
    offer.Meta.DurationSec = 2 * 3600;
    event.Update(offer);
    EXPECT_EQ(Play("settle\nexpect @pill \"1h 59m\""), "");
}

/// Other builds may have windows with a drawing order, which would cover those of events.
TEST_F(EventToOpen, APartysScreenIsWhereTheSettingsPutEvents) {
    Assets = engine::Path(Data()) / "assets";
    std::filesystem::create_directories(Assets / "events");
    std::ofstream(Assets / "events/settings.xml")
        << R"(<EventsSettings configUrl="http://servers.test/liveops/api/v2/event_core")"
        << R"( networksUrl="http://servers.test/liveops/api/v2/coord" popupSortingOrder="3"/>)";
    Start({}, {.Open = "preparation_event"});
    ASSERT_TRUE(shell::LetFirstScreenAppear());
    EXPECT_EQ(engine::FindShown("ge_screen")->Get<engine::Canvas>()->Order, 3);
}

TEST_F(EventToOpen, ItsPopupsReportHowTheyWereLeftAndTheLastShowsAllAwards) {
    Start({}, {.Open = "postcard_event"});
    ASSERT_TRUE(shell::LetFirstScreenAppear());
    ASSERT_EQ(
        Play("settle\ntap @bottom/next\nsettle\ntap @bottom/next\nsettle\ntap @bottom/next\nsettle"), "");
    LiveEvent* event = nullptr;
    for (const auto& each : Game->Get<EventsController>().Events()) {
        if (each && each->IsScreenOpen()) event = each.Get();
    }
    ASSERT_TRUE(event);
    const EventPopups popups(EventFace::Of(*event));
    NewEvents();
    ASSERT_TRUE(popups.ShowPromo({}));
    ASSERT_EQ(Play("settle\nback\nsettle"), "");
    const EventsReward hints{EventsRewardType::Hints, 3};
    ASSERT_TRUE(popups.ShowReward({.Award = event->Offer().Awards.front().AwardId, .Rewards = {hints}}, 1));
    ASSERT_EQ(Play("settle\ntap @buttons/first\nsettle\ntap @buttons/first\nsettle"), "");
    ASSERT_TRUE(popups.ShowWon());
    Settle();
    for (const char* award : {"harbour_stamp", "lighthouse_stamp", "whale_stamp"}) {
        const engine::Node* place = engine::FindShown(award);
        EXPECT_TRUE(place && place->Get<engine::Image>()) << award;
    }

    std::vector<std::string> told;
    for (const std::string& action : NewEvents()) {
        if (!action.starts_with("lo_screen_action")) continue;
        const std::size_t from = action.find(" type=") + 1, to = action.find(" segment_id");
        told.push_back(action.substr(from, to - from));
    }
    EXPECT_EQ(told,
        (std::vector<std::string>{R"(type="g_promo_popup" action="close")",
            R"(type="g_event_reward" action="continue")",
            R"(type="g_event_reward" action="ok")"}));
}

TEST_F(EventToOpen, ItsPackageColorsWhatTheGameShowsForIt) {
    Start();
    const auto colorOf = [](const core::FeatureContent& event, std::string_view control) {
        engine::Node& node = engine::Scenes().Top().Add("popup");
        node.Add<core::FeatureScope>().Use(std::make_shared<core::FeatureContent>(event));
        return ui::Themes().GetColor(std::string(control), node);
    };
    constexpr engine::Color red{1, 0, 0, 1};
    for (const auto& own : {std::span<const ColorName>(PromoColors), {LockedColors}, {AvatarColors}}) {
        for (const auto& table : {std::span<const ColorName>(PopupColors), own}) {
            for (const auto& [control, name] : table) {
                SCOPED_TRACE(name);
                core::FeatureContent package;
                EXPECT_EQ(colorOf(*WithColors(package, {PopupColors, own}), control),
                    ui::Themes().GetColor(std::string(control)))
                    << "it brings none";
                package.Colors[name] = {{"day", red}};
                EXPECT_EQ(colorOf(*WithColors(package, {PopupColors, own}), control), red);
            }
        }
    }
}

TEST_F(EventToOpen, MayNameOnlyWhatIsOtherwiseInTheEvening) {
    Start();
    const auto lamp = engine::ReadTemplate(
        R"(<Node><Image sprite="icons/star.svg"/><LookByTheme evening="icons/check.svg"/></Node>)", "lamp");
    ASSERT_TRUE(lamp) << lamp.Fault();
    const auto& image = *engine::Instantiate(**lamp).Get<engine::Image>();
    const auto own = image.Sprite;
    ui::Themes().SetTheme(1);
    EXPECT_NE(image.Sprite, own);
    ui::Themes().SetTheme(0);
    EXPECT_EQ(image.Sprite, own);
}

TEST_F(EventToOpen, NamesItsPicturesForThemesThatTheGameGetsLater) {
    Start();
    core::FeatureContent event;  // of the game's themes it knows only the evening
    event.DefaultTheme = "evening";
    event.Themes = {"evening"};
    const auto pictureWith = [&](const std::string& others) {
        const auto lamp = engine::ReadTemplate(
            "<Node><Image sprite='icons/star.svg'/><LookByTheme evening='icons/check.svg'>" + others +
                "</LookByTheme></Node>",
            "lamp");
        engine::Node& node = engine::Instantiate(**lamp);
        node.Add<core::FeatureScope>().Use(std::make_shared<core::FeatureContent>(event));
        return node.Get<engine::Image>()->Sprite;
    };
    const auto picture = [](const char* name) { return engine::Assets().Get<engine::Sprite>(name); };
    EXPECT_EQ(pictureWith(""), picture("icons/check.svg"));
    EXPECT_EQ(
        pictureWith("<others><item key='day'>icons/lock.svg</item></others>"), picture("icons/lock.svg"));
}

}  // namespace
}  // namespace events
