#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/state/DailyProgress.h"
#include "dailychallenge/state/Dates.h"
#include "dailychallenge/ui/DayCell.h"
#include "dailychallenge/ui/MonthPage.h"
#include "engine/debug/Player.h"
#include "engine/draw/Image.h"
#include "engine/layout/Rect.h"
#include "engine/layout/RowColumn.h"
#include "engine/scene/Scenes.h"
#include "tests/FeatureTest.h"
#include "ui/sound/PlaybackController.h"

#include <algorithm>
#include <fstream>

namespace dailychallenge {
namespace {

using Texts = std::vector<std::string>;

/// The calendar as its player sees it, on Friday the 14th of August 2026. It has explained itself already.
struct CalendarOnScreen : FeatureTest {
    DailyChallengeFacade& Facade() { return Game->Get<DailyChallengeFacade>(); }
    static engine::Date Of(int month, int day) { return engine::Date::Of(2026, month, day); }

    void StartKnown(engine::TestApp::Options device = {}) {
        Start(device);
        Settle();
        Facade().Progress().TutorialSeen();
    }
    void Do(int month, int first, int last) {
        for (int day = first; day <= last; ++day) Facade().Progress().Set(Of(month, day), 1);
        Facade().Calendar().ChooseOpenMonth();
    }
    void Open() {
        Facade().OpenCalendar({});
        ASSERT_EQ(Play("wait @dc_calendar\nwait 1"), "");
    }
    /// The module's own, without its version.
    Texts DailyEvents(std::string_view kind) {
        Texts events;
        for (std::string& event : NewEvents()) {
            if (event.starts_with(kind)) events.push_back(event.substr(0, event.find(" module_ver")));
        }
        return events;
    }
};

TEST_F(CalendarOnScreen, ExplainsItselfOnce) {
    Start({}, {.Open = "main_screen"});
    Settle();
    Open();
    EXPECT_EQ(Play("wait @dc_tutorial\nsettle\nback\nsettle\nwait @dc_tutorial"), "") << "nothing is skipped";
    EXPECT_EQ(engine::FindShown("dc_tutorial/middle")->Get<engine::LineGroup>()->Align.Y, 0.5f)
        << "the hidden menu's buttons don't push it out of the middle";
    EXPECT_EQ(
        Play("tap @bottom/next\nsettle\ntap @bottom/next\nsettle\nwait @dc_tutorial\ntap @bottom/next"), "");
    EXPECT_EQ(Play("settle\ngone @dc_tutorial"), "");
    Restart();
    Settle();
    Open();
    EXPECT_EQ(Play("settle\ngone @dc_tutorial"), "");
}

TEST_F(CalendarOnScreen, ExplainsItselfWithoutStartingALevelAfterwards) {
    Start();
    Settle();
    Facade().OpenCalendar({.From = ShowCalendarPlacement::banner, .PlaysAtOnce = true});
    EXPECT_EQ(Play("wait @dc_tutorial\nsettle\ntap @bottom/next\nsettle\ntap @bottom/next\nsettle\n"
                   "tap @bottom/next\nwait 3\ngone @game_window"),
        "");
}

TEST_F(CalendarOnScreen, MonthsTurnByFingerAndByArrow) {
    StartKnown();
    Open();
    DailyEvents("");
    ASSERT_EQ(Play("tap @controls/previous\nsettle\n"
                   "drag 60 300 320 300 0.2\nsettle\ndrag 320 300 60 300 0.2\nsettle"),
        "");
    EXPECT_EQ(DailyEvents("dc_calendar_month_show"),
        (Texts{"dc_calendar_month_show month=\"2026_07\" by=\"arrow_tap\"",
            "dc_calendar_month_show month=\"2026_06\" by=\"swipe\"",
            "dc_calendar_month_show month=\"2026_07\" by=\"swipe\""}));
    // It is there again the next time. Meanwhile nobody looks at it, whatever changes.
    ASSERT_EQ(Play("back\nwait @main_screen\nsettle"), "");
    Do(8, 1, 1);
    EXPECT_EQ(DailyEvents("dc_calendar_month_show"), Texts{});
    ASSERT_EQ(
        Play("back\nsettle\ntap @tab_bar/buttons/dailyChallenge\nsettle\ntap @controls/previous\nsettle\n"
             "tap @dc_calendar/safe_area/tab_bar/buttons/main\nwait @main_screen\nsettle"),
        "");
    Open();
    EXPECT_EQ(DailyEvents("dc_calendar_month_show"),
        (Texts{"dc_calendar_month_show month=\"2026_08\" by=\"show_calendar\"",
            "dc_calendar_month_show month=\"2026_07\" by=\"arrow_tap\"",
            "dc_calendar_month_show month=\"2026_07\" by=\"show_calendar\""}));
}

TEST_F(CalendarOnScreen, ACupOnTheShelfOpensItsMonth) {
    Start();
    Settle();
    auto& calendar = Facade().Calendar();
    ASSERT_TRUE(Facade().OpenCalendar(2025, 7));
    EXPECT_EQ(calendar.OpeningMonth(), 3) << "that month is older than the calendar";
    ASSERT_TRUE(Facade().OpenCalendar(2026, 7));
    EXPECT_EQ(calendar.Months()[calendar.OpeningMonth()].Month, Of(7, 1));
}

TEST_F(CalendarOnScreen, AWonStarFliesIntoItsDayAndTheNextOneIsOffered) {
    StartKnown();
    Do(8, 1, 12);
    Open();
    ASSERT_EQ(Play("tap @controls/play\nwait @game_window\nwait 3\nsolve\nwait @buttons/continue"), "");
    EXPECT_EQ(ui::Playback().GetPlayingSounds("CupScreenAnimation"), 1);
    ASSERT_EQ(Play("settle\ntap @buttons/continue\nwait @dc_calendar"), "");
    auto& calendar = Facade().Calendar();
    EXPECT_EQ(calendar.StarOnItsWay(), Of(8, 14)) << "the day has no star before it lands";
    auto* hole = engine::FindShown("hole")->Get<engine::Image>();
    hole->BuiltMesh();
    const auto picture = hole->Picture();
    ASSERT_EQ(Play("wait 0.3"), "");
    hole->BuiltMesh();
    EXPECT_EQ(hole->Picture(), picture) << "drawing it anew while it grows takes too long";
    ASSERT_EQ(Play("wait 2"), "");
    EXPECT_FALSE(calendar.StarOnItsWay());
    EXPECT_EQ(Play("tap @controls/play\nwait @game_window\nwait 1\nexpect @header/title \"13 August\""), "");
}

TEST_F(CalendarOnScreen, AFullMonthGivesItsCupOnce) {
    StartKnown();
    Do(7, 1, 31);
    ASSERT_TRUE(Facade().OpenCalendar(2026, 8));
    EXPECT_EQ(Play("wait @dc_calendar\nwait 3\ngone @dc_get_award"), "") << "the awards show one month";
    Restart();
    Settle();
    Open();
    // Swiped away while the days still move: nothing was shown, so nothing was given.
    Restart();
    Settle();
    Open();
    ASSERT_EQ(Play("wait @dc_get_award\nback\nwait 0.3\nwait @dc_get_award"), "");
    EXPECT_TRUE(Facade().Progress().IsCupReceived(Of(7, 1))) << "killed here, it stays given";
    EXPECT_EQ(
        Play("wait 2\nexpect @stars/pill/text \"31/31\"\ntap @buttons/collect\nsettle\ngone @dc_get_award"),
        "");
    EXPECT_EQ(Play("tap @controls/next\nsettle\ntap @controls/play\nwait @game_window"), "")
        << "the calendar goes on";
    Restart();
    Settle();
    Open();
    EXPECT_EQ(Play("wait 3\ngone @dc_get_award"), "");
}

/// The packs with levels are still on their way, and the player has tapped Play.
struct CalendarWaits : CalendarOnScreen {
    void SetUp() override {
        Assets = engine::Path(Data()) / "assets";
        std::filesystem::create_directories(Assets / "dailychallenge");
        std::ofstream(Assets / "dailychallenge" / "settings.xml")
            << R"(<DailyChallengeSettings server="http://servers.test/" shipsLevels="false"/>)";
        Start();
        ASSERT_EQ(Play("server /daily1 late 5\nserver /daily2 late 5\nwait 2"), "");
        Facade().Progress().TutorialSeen();
        Open();
        ASSERT_EQ(Play("tap @controls/play\nwait 0.3\nexpect @play/waiting"), "");
        ASSERT_TRUE(Facade().Play().IsWaiting());
    }
};

TEST_F(CalendarWaits, AndStartsTheDayThatIsChosenThen) {
    const auto days = engine::Scenes().Top().AllBelow<DayCell>();
    const auto twelfth =
        std::ranges::find(days, Of(8, 12), [](const DayCell* day) { return day->Day().Day; });
    (*twelfth)->Tapped.Raise();
    EXPECT_EQ(Play("wait @game_window\nwait 1\nexpect @header/title \"12 August\""), "");
}

TEST_F(CalendarWaits, AndStartsNothingInAMonthThatThePlayerHasLeft) {
    ASSERT_EQ(Play("tap @controls/previous\nwait 1\ngone @play/waiting\nwait 7\ngone @game_window"), "");
    EXPECT_EQ(Play("tap @controls/next\nsettle\ntap @controls/play\nwait @game_window"), "");
}

TEST_F(CalendarOnScreen, AClockSetBackUnderItShowsTheMonthsThatThereAreThen) {
    StartKnown();
    Open();
    auto& clock = Game->App.Time();
    clock.Utc = clock.Utc.AddDays(-122);  // the calendar has as many months in April as in August
    ASSERT_EQ(Play("wait 11\nsettle"), "");
    const auto pages = engine::Scenes().Top().AllBelow<MonthPage>();
    ASSERT_FALSE(pages.empty());
    for (const MonthPage* page : pages) {
        SCOPED_TRACE(page->Month().Format("yyyy-MM"));
        EXPECT_EQ(std::ssize(page->GetNode().AllBelow<DayCell>()), DaysIn(page->Month()));
    }
}

TEST_F(CalendarOnScreen, OffersTodayAlsoToWhoeverComesBackFromAnotherScreen) {
    StartKnown();
    Open();
    ASSERT_EQ(Play("back\nsettle\ntap @main_screen/safe_area/tab_bar/buttons/dailyChallenge\nsettle\n"
                   "tap @dc_calendar/safe_area/tab_bar/buttons/me\nsettle"),
        "");
    DailyEvents("");
    ASSERT_EQ(Play("tap @me/bars/tab_bar/buttons/dailyChallenge\nsettle\nexpect @dc_calendar"), "");
    EXPECT_EQ(DailyEvents("dc_calendar_show"), Texts{}) << "it was open already";
    ASSERT_EQ(Play("offline\nbackground 1d\nsettle\ntap @controls/play\nwait @game_window\nwait 3"), "");
    EXPECT_EQ(Play("expect @nav_bar/header/title \"15 August\""), "");

    // The calendar after a level has the same tabs as the one in the menu.
    ASSERT_EQ(Play("back\nwait @dc_calendar\nsettle\ntap @dc_calendar/safe_area/tab_bar/buttons/me\nsettle\n"
                   "tap @settings/face\nsettle"),
        "");
    EXPECT_EQ(DailyEvents("g_settings_display"), Texts{"g_settings_display placement=\"me\""});
    EXPECT_EQ(Play("back\nsettle\nback\nsettle\nexpect @main_screen"), "");
}

TEST_F(CalendarOnScreen, DaysKeepApartOnEveryScreen) {
    const engine::TestApp::Options screens[] = {
        {.Device = "phone"},
        {.Device = "narrow"},
        {.Device = "tablet"},
        {.Device = "tablet", .IsLandscape = true},
        {.Device = "narrow", .Language = "ar"},
    };
    for (const auto& screen : screens) {
        SCOPED_TRACE(screen.Device + " " + screen.Language);
        StartKnown(screen);
        Open();
        std::vector<engine::Vec2> days;
        for (const engine::Node* day : engine::FindAllShown("grid/day"))
            days.push_back(engine::MiddleOf(*day));
        const engine::Vec2 play = engine::MiddleOf(*engine::FindShown("controls/play"));
        ASSERT_GE(days.size(), 31u);
        for (std::size_t i = 0; i < days.size(); ++i) {
            EXPECT_GT(days[i].Y - play.Y, 25 + 17) << "above Play";
            for (std::size_t k = 0; k < i; ++k) {
                const engine::Vec2 way = days[i] - days[k];
                EXPECT_GE(std::max(std::abs(way.X), std::abs(way.Y)), 34) << i << " and " << k;
            }
        }
    }
}

}  // namespace
}  // namespace dailychallenge
