#include "awards/state/AwardsManager.h"
#include "awards/ui/AwardPicture.h"
#include "core/data/ApplicationUtils.h"
#include "core/data/Crc32Algorithm.h"
#include "core/localization/LocalizationController.h"
#include "core/localization/Mirroring.h"
#include "core/serializer/Records.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/reports/Reminders.h"
#include "dailychallenge/server/DailyLevels.h"
#include "dailychallenge/server/DailyPacks.h"
#include "dailychallenge/state/DailyProgress.h"
#include "dailychallenge/state/Dates.h"
#include "dailychallenge/ui/MonthPage.h"
#include "engine/debug/Player.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/scene/Scenes.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "services/features/ScreensToOpen.h"
#include "services/modes/IGameScreens.h"
#include "tests/FeatureTest.h"
#include "tests/core/TestServices.h"
#include "ui/sound/PlaybackController.h"

#include <algorithm>
#include <fstream>
#include <map>

namespace dailychallenge {
namespace {

using Texts = std::vector<std::string>;

/// Begins on Friday the 14th of August 2026, at 10:24.
struct Daily : FeatureTest {
    DailyChallengeFacade& Facade() { return Game->Get<DailyChallengeFacade>(); }
    DailyProgress& Progress() { return Facade().Progress(); }
    static engine::Date Of(int year, int month, int day) { return engine::Date::Of(year, month, day); }
    void Pass(double seconds) { Game->App.Time().Advance(seconds); }

    void Open() {
        ASSERT_EQ(Play("settle"), "");
        if (!engine::FindShown("dc_calendar")) Facade().OpenCalendar({});
        ASSERT_EQ(Play("wait @dc_calendar\nsettle"), "");
    }
    /// Play in the calendar, whatever it leads to.
    void Press(engine::Date date) {
        Open();
        Facade().Play().Press(date, PlayClickSource::calendar);
    }
    void Begin(engine::Date date) {
        Press(date);
        ASSERT_EQ(Play("wait 2"), "");
        LeaveAd();
        ASSERT_EQ(Play("wait @game_window\nwait 2"), "");
    }
    void Win() {
        ASSERT_EQ(Play("solve\nwait @buttons/continue\nwait 3"), "");
        LeaveAd();
    }
    void LeaveAd() {
        while (engine::FindShown("native_screen")) {
            ASSERT_EQ(Play("wait 6\ntap @native_screen/card/first\nwait 1"), "");
        }
    }
    /// Before the game has ever run.
    static void Write(const engine::Path& file, std::string_view bytes) {
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << bytes;
    }

    /// The cups among the player's awards: number and days.
    std::map<std::uint32_t, std::string> Shelf() {
        std::map<std::uint32_t, std::string> cups;
        for (const awards::Award* cup : Game->Get<awards::AwardsManager>().Cups()) {
            cups[cup->Id] = std::to_string(cup->CurrentValue) + "/" + std::to_string(cup->RequiredValue);
        }
        return cups;
    }

    /// The module's own, without its version.
    Texts DailyEvents() {
        Texts events;
        for (std::string& event : NewEvents()) {
            if (event.starts_with("dc_")) events.push_back(event.substr(0, event.find(" module_ver")));
        }
        return events;
    }
    void UseSettings(const std::string& fields, const std::string& serverFolder = "") {
        Assets = engine::Path(Data()) / "assets";
        Write(Assets / "dailychallenge" / "settings.xml",
            "<DailyChallengeSettings server=\"http://servers.test/" + serverFolder + "\" " + fields + "/>");
    }
    /// Its number; the packs that ship know the weekday of the month's first day, too.
    static std::uint32_t PackOf(engine::Date month) {
        return static_cast<std::uint32_t>(100 * month.Month() + LevelsFor(MonthOf(month)).OfWeekday % 100);
    }
    static engine::Path Pack(engine::Date month) {
        return core::ApplicationUtils::OpsResources() / ModuleFolder / std::to_string(PackOf(month));
    }
};

TEST(DailyDates, WhoWaitsForTomorrowSleepsUntilItBegins) {
    engine::TestApp app;
    const struct {
        const char* Name;
        double Now, Left;  // hours
    } cases[] = {
        {"in the night", 3, 21},
        {"the day has just begun", 0, 24},
    };
    for (const auto& [name, now, left] : cases) {
        SCOPED_TRACE(name);
        app.Time().Utc = engine::Date::Of(2026, 8, 14) + engine::Duration::Hours(now) - app.Time().Offset;
        EXPECT_EQ(Today(), engine::Date::Of(2026, 8, 14));
        EXPECT_EQ(UntilTomorrow().TotalHours(), left);
    }
}

/// A clock on which a moment passes with each look.
struct TickingTime final : engine::TimeSource {
    explicit TickingTime(engine::Date begin) : Next(begin) {}
    double Real() const override { return 0; }
    engine::Date UtcNow() const override { return std::exchange(Next, Next + engine::Duration{1}); }
    engine::Duration LocalOffset(engine::Date) const override { return {}; }
    mutable engine::Date Next;
};

TEST(DailyDates, ANewDayComesThoughItBeginsWhileTheCalendarLooksAtTheClock) {
    engine::TestApp app;
    core::TestServices services;
    services->Bind(std::make_unique<core::LocalizationController>(
        core::Languages{{{.Code = "en"}}}, std::vector<std::shared_ptr<const core::TextTable>>{}));
    core::LocalStorage storage;
    const DailyChallengeSettings settings;
    DailyProgress progress(storage, settings);
    DailyPacks packs(storage);
    const engine::Date midnight = engine::Date::Of(2026, 8, 15);
    for (int looks = 0; looks < 6; ++looks) {
        SCOPED_TRACE(looks);
        engine::Clock().SetSource(std::make_shared<TickingTime>(midnight - engine::Duration::Hours(1)));
        const Calendar calendar(progress, packs);
        engine::Clock().SetSource(std::make_shared<TickingTime>(midnight - engine::Duration{looks}));
        for (int i = 0; i < 6; ++i) engine::Device().Pause.Raise(false);
        EXPECT_EQ(calendar.Months().back().DayToOffer, midnight);
    }
}

TEST(DailyDates, ADeviceWithoutATimeHasNoMonthsThatCantBeStored) {
    engine::TestApp app;
    core::LocalStorage storage;
    const DailyChallengeSettings settings;
    const DailyProgress progress(storage, settings);
    const struct {
        engine::Date Now, First;
    } cases[] = {
        {engine::Date::Of(1969, 12, 31), engine::Date::Of(1969, 12, 1)},  // west of Greenwich
        {engine::Date::Of(1970, 1, 1), engine::Date::Of(1970, 1, 1)},
        {engine::Date::Of(1970, 3, 1), engine::Date::Of(1970, 1, 1)},
        {engine::Date::Of(1971, 3, 1), engine::Date::Of(1970, 12, 1)},
    };
    for (const auto& [now, first] : cases) {
        app.Time().Utc = now - app.Time().Offset;
        EXPECT_EQ(progress.FirstMonth(), first) << now.Format("yyyy-MM");
    }
}

TEST_F(Daily, AMonthDayByDayIsThirtyOneStarsAndOneCup) {
    Start();
    Restart(-13 * OneDay);
    for (int date = 1; date <= 31; ++date) {
        SCOPED_TRACE(date);
        Settle();
        ASSERT_EQ(Today(), Of(2026, 8, date));
        DailyEvents();
        Open();
        const MonthState month = Facade().Calendar().Months().back();
        EXPECT_EQ(month.Cup.Stars, date - 1);
        EXPECT_EQ(month.DayToOffer, Today());
        EXPECT_TRUE(Facade().Calendar().CupsToGive().empty());
        Begin(Today());
        Win();
        if (date == 31) break;
        // The game is closed now and then; else it notices by itself that another day has begun.
        if (date % 5 == 0) {
            Restart(OneDay);
        } else {
            Pass(OneDay);
            ASSERT_EQ(Play("wait 11"), "");
        }
    }
    EXPECT_EQ(DailyEvents(),
        (Texts{"dc_calendar_show from=\"start_screen\" state=\"ready\"",
            "dc_calendar_month_show month=\"2026_08\" by=\"show_calendar\"",
            "dc_calendar_play day=\"current\" day_diff=\"0\" month=\"2026_08-01\" month_diff=\"0\" "
            "state=\"new\" "
            "progress=\"0.97\" available=\"1.00\" user_level=\"\" level_id=\"20260831\" source=\"calendar\" "
            "type=\"start\"",
            "dc_win_screen type=\"default\" widgets=\"\" level_id=\"20260831\" month=\"2026-08-01\" "
            "day=\"current\" day_diff=\"0\""}));

    EXPECT_EQ(Shelf(),
        (std::map<std::uint32_t, std::string>{
            {202605, "0/31"}, {202606, "0/30"}, {202607, "0/31"}, {202608, "31/31"}}));

    const std::vector<int> august{static_cast<int>(Facade().Calendar().Months().size()) - 1};
    EXPECT_EQ(Facade().Calendar().CupsToGive(), august);
    Restart();
    Settle();
    EXPECT_EQ(Facade().Calendar().CupsToGive(), august) << "it waits until the player has seen it";
    Facade().OpenCalendar({});
    EXPECT_EQ(Play("offline\nwait @dc_get_award\nwait 2\nexpect @won/picture"), "")
        << "its picture came in time";
    Restart();
    Settle();
    EXPECT_TRUE(Facade().Calendar().CupsToGive().empty());
    EXPECT_EQ(Progress().CupCount(), 1);
}

TEST_F(Daily, OtherFeaturesHearOfItAndAskAndOpenIt) {
    Start();
    auto& daily = Game->Get<services::IDailyChallengeFacade>();
    EXPECT_EQ(daily.GetProgressForDay(Today()), 0) << "it hasn't started yet";
    while (!Facade().IsInitialized()) Game->App.Step();
    EXPECT_FALSE(daily.OpenCalendar(services::ShowCalendarPlacement::me)) << "there is no screen yet";
    Settle();
    const engine::Tracked feature;
    Texts heard;
    daily.OnMonthProgressChanged.Add(feature,
        [&](engine::Date day, int done) { heard.push_back(day.Format("MM-dd ") + std::to_string(done)); });
    daily.OnCompletedMonth.Add(
        feature, [&](engine::Date day) { heard.push_back(day.Format("MM-dd") + " completes its month"); });
    daily.OnBannerClick.Add(
        feature, [&](bool opensCalendar) { heard.push_back(opensCalendar ? "calendar" : "level"); });
    daily.SetUserLevel("12");

    const engine::Date last = Of(2026, 7, 31);
    for (int day = 1; day < 31; ++day) Progress().Set(Of(2026, 7, day), 1);
    Begin(last);
    EXPECT_TRUE(std::ranges::count(DailyEvents(),
        "dc_calendar_play day=\"past\" day_diff=\"-14\" month=\"2026_07-01\" month_diff=\"-1\" state=\"new\" "
        "progress=\"0.97\" available=\"1.00\" user_level=\"12\" level_id=\"20260731\" source=\"calendar\" "
        "type=\"start\""));
    ASSERT_EQ(Play("release\nwait 1"), "");
    EXPECT_GT(daily.GetProgressForDay(last), 0);
    EXPECT_LT(daily.GetProgressForDay(last), 1);
    EXPECT_EQ(heard.back(), "07-31 30");
    heard.clear();
    Win();
    EXPECT_EQ(std::ranges::count(heard, "07-31 completes its month"), 1);
    EXPECT_EQ(std::ranges::count(heard, "07-31 31"), 1);
    EXPECT_EQ(heard.back(), "07-31 31");
    EXPECT_EQ(daily.GetProgressForDay(last), 1);
    EXPECT_EQ(daily.GetCompletedDaysForMonth(last), 31);

    EXPECT_EQ(daily.GetCompletedCupsCount(), 0);
    DailyEvents();
    Progress().TutorialSeen();
    ASSERT_TRUE(daily.OpenCalendar(services::ShowCalendarPlacement::me, Of(2026, 6, 20)));
    EXPECT_EQ(Facade().Calendar().Months()[Facade().Calendar().OpeningMonth()].Month, Of(2026, 6, 1));
    ASSERT_EQ(Play("wait @dc_calendar\nwait 3"), "");
    EXPECT_EQ(DailyEvents(),
        (Texts{"dc_calendar_show from=\"me\" state=\"ready\"",
            "dc_calendar_month_show month=\"2026_06\" by=\"show_calendar\""}))
        << "it stays there, though July has a cup to give";
    ASSERT_EQ(Play("back\nsettle"), "");
    ASSERT_TRUE(daily.OpenCalendar(services::ShowCalendarPlacement::me));
    ASSERT_EQ(Play("wait @dc_get_award\nwait 2\ntap @buttons/collect\nsettle"), "");
    EXPECT_EQ(daily.GetCompletedCupsCount(), 1);
    EXPECT_EQ(std::ranges::count(DailyEvents(),
                  "dc_calendar_cupGot count=\"1\" month_diff=\"-1\" month=\"2026_07\" user_level=\"12\""),
        1);
    ASSERT_TRUE(daily.OpenCalendar(services::ShowCalendarPlacement::me, Of(2026, 5, 2)));
    EXPECT_EQ(
        std::ranges::count(DailyEvents(), "dc_calendar_month_show month=\"2026_05\" by=\"show_calendar\""), 1)
        << "it is open already, and turns there";

    heard.clear();
    services::Screens().OpenMenu();
    ASSERT_EQ(Play("settle\ntap @dc_banner\nwait @game_window\nwait 2"), "");
    Progress().Set(Today(), 1);
    services::Screens().OpenMenu();
    ASSERT_EQ(Play("settle\ntap @dc_banner\nwait @dc_calendar"), "");
    EXPECT_EQ(heard.front(), "level");
    EXPECT_EQ(heard.back(), "calendar");
}

TEST_F(Daily, OtherFeaturesReadWhatAPackHas) {
    Start();
    Settle();
    auto& daily = Game->Get<services::IDailyChallengeFacade>();
    ASSERT_TRUE(daily.TryGetLevel(Today()));
    EXPECT_EQ(daily.TryGetLevel(Today())->Name, "20260814");
    EXPECT_NE(daily.GetResourceString(Today(), "31").value_or("").find("arrows"), std::string::npos);
    EXPECT_EQ(daily.GetResourceString(Today(), "32"), "");
    ASSERT_TRUE(engine::Files().Write(Pack(Today()), "damaged"));
    EXPECT_EQ(daily.GetResourceString(Today(), "31"), std::nullopt);
}

TEST_F(Daily, ABuildMayUseAnotherFolderOfPacksAndClickInItsOwnWay) {
    UseSettings("subfolder=\"second\" clickSoundId=\"map_click\" bannerOrderPriority=\"9\"");
    const engine::Path packs = Assets / "dailychallenge" / "packs" / "second";
    std::filesystem::create_directories(packs.parent_path());
    std::filesystem::copy(Shipped / "dailychallenge" / "packs", packs);
    std::filesystem::remove(packs / std::to_string(PackOf(Of(2026, 7, 1))));
    Server.SetFaults("/api/v1/dc-content", {{.Status = 503}}, true);
    Start();
    Settle();
    EXPECT_TRUE(Facade().Levels().IsHere(Of(2026, 8, 1)));
    EXPECT_FALSE(Facade().Levels().IsHere(Of(2026, 7, 1)));

    services::Screens().OpenMenu();
    ASSERT_EQ(Play("settle"), "");
    const auto placeOf = [](const char* banner) { return engine::MiddleOf(*engine::FindShown(banner)).X; };
    EXPECT_GT(placeOf("dc_banner"), placeOf("tournament_banner"));
    Progress().TutorialSeen();
    Open();
    ASSERT_EQ(Play("tap @controls/previous"), "");
    EXPECT_EQ(ui::Playback().GetPlayingSounds("map_click"), 1);
    Begin(Today());
    ASSERT_EQ(Play("solve\nwait @buttons/continue\nwait 3\ntap @buttons/continue"), "");
    EXPECT_EQ(ui::Playback().GetPlayingSounds("map_click"), 1);
    EXPECT_EQ(ui::Playback().GetPlayingSounds("button_click"), 0);
}

TEST_F(Daily, AShippedMonthWithoutADateOrAPackIsLeftOutAndReported) {
    UseSettings("");
    const engine::Path packs = "dailychallenge/packs";
    std::ifstream shipped(Shipped / packs / "catalog", std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(shipped), {});
    auto catalog = *core::ReadRecord<DailyCatalog>(bytes);
    catalog.IsRepeatable = true;  // a month without a date would count as January of any year
    const std::uint32_t pack = catalog.Files.front().FileId;
    catalog.Content = {{.FileId = pack},
        {.Date = KeyOf(Of(2026, 7, 1))},
        {.Date = KeyOf(Of(2026, 8, 1)), .FileId = pack, .AwardId = 1}};
    std::filesystem::create_directories(Assets / packs);
    std::ofstream(Assets / packs / "catalog", std::ios::binary) << *core::WriteRecord(catalog);
    Server.SetFaults("/api/v1/dc-content", {{.Status = 503}}, true);
    Start();
    Settle();
    EXPECT_TRUE(Facade().Levels().IsHere(Of(2026, 8, 1)));
    EXPECT_FALSE(Facade().Levels().IsHere(Of(2026, 1, 1)));
    const Texts events = DailyEvents();
    for (const char* fault : {"5:Date=0", "5:FileId=0"}) {
        const std::string told = engine::Format("dc_error type=\"dc_content_local\" message=\"{0}\"", fault);
        EXPECT_NE(std::ranges::find(events, told), events.end()) << fault;
    }
}

TEST_F(Daily, ABuildMayKeepTheScreenFromTurningWhileSomethingIsShown) {
    const struct {
        const char* Setting;
        bool Turns;
    } builds[] = {{"false", true}, {"true", false}};
    for (const auto& [setting, turns] : builds) {
        SCOPED_TRACE(setting);
        UseSettings(std::string("enabledAutorotation=\"") + setting + "\"");
        Start({.Device = "tablet"});
        Settle();
        Progress().TutorialSeen();
        Begin(Today());
        for (int day = 1; day <= 31; ++day) Progress().Set(Of(2026, 7, day), 1);
        ASSERT_EQ(Play("solve\nwait @buttons/continue"), "");
        bool hasAlwaysTurned = true;
        for (int i = 0; i < 30; ++i) {
            Game->App.Run(0.1f);
            hasAlwaysTurned &= CanTurn();
        }
        EXPECT_EQ(hasAlwaysTurned, turns) << "the cards appear";
        ASSERT_EQ(Play("wait 5"), "");
        EXPECT_TRUE(CanTurn());
        ASSERT_EQ(Play("tap @buttons/continue\nwait @dc_calendar\nwait 2"), "");
        EXPECT_EQ(CanTurn(), turns) << "a cup is given";
        ASSERT_EQ(Play("wait @dc_get_award\nwait 2\ntap @buttons/collect\nsettle"), "");
        EXPECT_TRUE(CanTurn());
        ASSERT_EQ(Play("tap @controls/previous"), "");
        EXPECT_EQ(CanTurn(), turns) << "a month is turned";
        ASSERT_EQ(Play("settle"), "");
        EXPECT_TRUE(CanTurn());
        Quit();
        std::filesystem::remove_all(Data());
    }
}

TEST_F(Daily, DoneDaysMayShowTheirLevelsInPlaceOfStars) {
    UseSettings("days=\"pictures\"");
    Start({.Language = "ar"});
    Settle();
    Progress().TutorialSeen();
    Progress().Set(Of(2026, 8, 13), 1);
    Restart();
    Open();
    EXPECT_EQ(Play("wait @done/sheet"), "") << "nothing has changed since it opened";
    EXPECT_FALSE(core::IsMirrored(*engine::FindShown("sheet/picture"))) << "the level isn't, either";

    UseSettings("days=\"pictures\" shipsLevels=\"false\"");
    Server.SetFaults("/api/v1/dc-content", {{.Status = 503}}, true);
    std::filesystem::remove_all(core::ApplicationUtils::OpsResources() / ModuleFolder);
    Restart();
    NewEvents();
    Open();
    EXPECT_EQ(Play("gone @done/sheet\nexpect @face/done"), "");
    EXPECT_EQ(std::ranges::count_if(
                  NewEvents(), [](const auto& event) { return event.starts_with("game_handled"); }),
        0)
        << "a pack that is still to come is no fault";
}

TEST_F(Daily, ADayThatIsBegunAgainTakesNothingFromThePlayer) {
    Start();
    const auto hasMainLevel = [this] {
        return Game->Get<gameplay::GameSaveRegistry>().GetManager(gameplay::GameMode::Default).HasSavedGame();
    };
    ASSERT_EQ(Play("wait @game_window\nwait 4\nsolve\nwait @buttons/next\nwait 3\ntap @buttons/next\n"
                   "wait @game_window\nwait 4\nrelease\nwait 1\nback\nwait @main_screen\nwait 1"),
        "");
    const engine::Date today = Today();
    Begin(today);
    ASSERT_EQ(Play("release\nwait 1\nback\nwait @dc_calendar\nsettle\ntap @controls/play\n"
                   "wait @action_sheet\nsettle\ntap @sheet/restart\nwait @game_window\nwait 3"),
        "");
    EXPECT_EQ(Progress().Of(today), 0) << "the day begins anew";
    EXPECT_TRUE(hasMainLevel()) << "but the main level doesn't";
    Win();
    Begin(today);
    ASSERT_EQ(Play("release\nwait 1\nback\nwait 2"), "");
    EXPECT_EQ(Progress().DoneDays(today), 1) << "its star stays";
}

TEST_F(Daily, AFirstStartWithAWrongClockMakesNoLongCalendar) {
    constexpr double fortySixYears = 16'802 * OneDay;
    Start();
    Quit();
    std::filesystem::remove_all(Data());
    Restart(-fortySixYears);
    Settle();
    EXPECT_EQ(Today().Year(), 1980);
    EXPECT_EQ(Facade().Calendar().Months().size(), 4u);
    Restart(fortySixYears);
    Settle();
    EXPECT_EQ(Today().Year(), 2026);
    EXPECT_EQ(Facade().Calendar().Months().size(), 4u);
}

TEST_F(Daily, ALevelCountsForTheDayOnWhichItBegan) {
    Start();
    Settle();
    const engine::Date first = Today();
    const struct {
        const char* Name;
        double Passes;
    } clocks[] = {{"midnight", OneDay}, {"the clock is set back", -3 * OneDay}};
    for (const auto& [name, passes] : clocks) {
        SCOPED_TRACE(name);
        const engine::Date began = Today();
        Begin(began);
        Pass(passes);
        Win();
        EXPECT_TRUE(Progress().IsDone(began));
        EXPECT_FALSE(Progress().IsDone(Today()));
        ASSERT_EQ(Play("tap @buttons/continue\nwait @dc_calendar\nsettle"), "");
        EXPECT_FALSE(Facade().Calendar().StarOnItsWay());
    }
    EXPECT_EQ(Progress().DoneDays(first), 2);
    Facade().Play().Press(Today().AddDays(1), PlayClickSource::calendar);
    Settle();
    EXPECT_EQ(Play("expect @dc_calendar"), "") << "tomorrow's level isn't open yet";
}

TEST_F(Daily, MidnightBetweenTheLastStarAndItsCupChangesNothing) {
    const engine::Date august = Of(2026, 8, 1), september = Of(2026, 9, 1);
    const auto passMidnight = [this] {
        Pass(OneDay);
        Game->App.Device().Pause.Raise(false);  // the player comes back
    };
    Start();
    Settle();
    Restart(17 * OneDay);
    Settle();
    for (int day = 0; day < 31; ++day) Progress().Set(august.AddDays(day), 1);
    const auto opening = [this] {
        return Facade().Calendar().Months()[Facade().Calendar().OpeningMonth()].Month;
    };
    passMidnight();
    EXPECT_EQ(opening(), august) << "the star is on its way there";
    Pass(-OneDay);
    Game->App.Device().Pause.Raise(false);

    Facade().OpenCalendar({});
    ASSERT_EQ(Play("wait @dc_calendar\nwait 0.5"), "");
    ASSERT_FALSE(Progress().IsCupReceived(august)) << "it is just being given";
    passMidnight();
    ASSERT_EQ(Play("wait 5\nsettle"), "");
    EXPECT_TRUE(Progress().IsCupReceived(august));
    EXPECT_FALSE(Progress().IsCupReceived(september)) << "or its cup would never be given";
}

TEST_F(Daily, AYearWithoutNetworkHasALevelForEachDay) {
    Start();
    Settle();
    Restart(365 * OneDay);
    ASSERT_EQ(Play("offline\nsettle"), "");
    EXPECT_EQ(Facade().Calendar().Months().size(), 16u);
    EXPECT_EQ(Facade().Calendar().Months().back().Cup.AwardId, 202708u);
    for (const engine::Date day : {Today(), Of(2027, 2, 28)}) EXPECT_TRUE(Facade().Levels().Find(day));
    Begin(Today());
}

TEST_F(Daily, AClockThatWasFarAheadAtTheFirstStartHidesNoStars) {
    Start();
    Settle();
    Restart(-2 * 365 * OneDay);  // it is put right
    Settle();
    const engine::Date played = Today();
    const auto first = [this] { return Facade().Calendar().Months().front().Month; };
    EXPECT_EQ(first(), MonthOf(played).AddMonths(-3));
    Progress().Set(played, 1);
    for (int year = 0; year < 2; ++year) {
        Restart(365 * OneDay);
        Settle();
        EXPECT_EQ(first(), MonthOf(played));
    }
}

TEST_F(Daily, EachSessionReportsTodaysBanner) {
    Start();
    Settle();
    services::Screens().OpenMenu();
    Settle();
    const auto reported = [this] { return std::ranges::count(DailyEvents(), "dc_banner state=\"ready\""); };
    EXPECT_EQ(reported(), 1);
    ASSERT_EQ(Play("background 10\nsettle"), "");
    EXPECT_EQ(reported(), 0) << "the same session goes on";
    ASSERT_EQ(Play("background 1h\nsettle"), "");
    EXPECT_EQ(reported(), 1);
    ASSERT_EQ(Play("background 40d\nsettle"), "");
    EXPECT_EQ(std::ranges::count(DailyEvents(), "dc_banner state=\"loading\""), 0) << "the new month is here";
    ASSERT_EQ(Play("offline\nbackground 1d\nsettle"), "");
    EXPECT_EQ(std::ranges::count_if(DailyEvents(),
                  [](const auto& event) { return event.starts_with("dc_download_catalog_finish"); }),
        1)
        << "a new day and a new session ask together";
}

TEST_F(Daily, ANewMonthHasItsCupOnTheShelfAtOnce) {
    Start();
    ASSERT_EQ(Play("settle\noffline"), "");
    Pass(18 * OneDay);
    ASSERT_EQ(Play("wait 11\nsettle"), "");
    EXPECT_EQ(Shelf()[202609], "0/30");
    const auto& calendar = Facade().Calendar();
    EXPECT_EQ(calendar.Months()[calendar.OpeningMonth()].Month, Of(2026, 9, 1)) << "the calendar opens there";
}

TEST_F(Daily, WhoCantPlayIsToldWhy) {
    UseSettings("shipsLevels=\"false\"");
    Server.SetFaults("/api/v1/dc-content", {{.Status = 503}}, true);
    Start();
    const struct {
        const char *Script, *Popup, *Reported;
    } cases[] = {
        {"server /api/v1/dc-content status 503",
            "Something went wrong",
            "dc_no_content reason=\"no_content\""},
        {"server /api/v1/dc-content wrong", "Something went wrong", "dc_no_content reason=\"no_content\""},
        {"offline", "No internet", ""},
        {"online\nserver /api/v1/dc-content fine\nserver /api/v1/dc-content days 40\nserver /daily1 status "
         "404\nserver /daily2 status 404",
            "Check the date",
            "dc_no_content reason=\"incorrect_date\""},
    };
    for (const auto& [script, popup, reported] : cases) {
        SCOPED_TRACE(script);
        ASSERT_EQ(Play(script), "");
        DailyEvents();
        Press(Today());
        EXPECT_EQ(Play("wait @popup\nsettle"), "");
        std::string told;
        for (const std::string& event : DailyEvents())
            told += event.starts_with("dc_no_content") ? event : "";
        EXPECT_EQ(told, reported);
        EXPECT_FALSE(Facade().Play().IsWaiting());
        EXPECT_EQ(Play("back\nsettle"), "");
    }
    ASSERT_EQ(Play("server /daily1 late 3\nserver /daily2 fine"), "");
    Press(Today());
    EXPECT_TRUE(Facade().Play().IsWaiting());
    EXPECT_EQ(Play("wait @game_window"), "") << "it begins by itself, once its pack is there";
}

TEST_F(Daily, PlayDoesntEndTheTriesThatGoOnByThemselves) {
    UseSettings("shipsLevels=\"false\"");
    Server.SetFaults("/api/v1/dc-content", {{.Status = 503}}, true);
    Start();
    const auto asked = [this] {
        return std::ranges::count_if(Server.Requests(),
            [](const std::string& request) { return request.ends_with("/api/v1/dc-content"); });
    };
    Press(Today());
    ASSERT_EQ(Play("wait @popup\nback"), "");
    const auto before = asked();
    for (const int pause : {60, 120, 240, 300}) {
        ASSERT_EQ(Play("wait " + std::to_string(pause + 2)), "");
    }
    EXPECT_EQ(asked() - before, 4);
}

TEST_F(Daily, WhoMissesTheirCupsOnTheShelfHasThemFetched) {
    UseSettings("shipsLevels=\"false\"");
    Server.SetFaults("/api/v1/dc-content", {{.Status = 503}}, true);
    Start();
    ASSERT_EQ(Play("wait 10\nserver /api/v1/dc-content fine"), "");
    ASSERT_TRUE(Shelf().empty());
    Game->Get<services::ScreensToOpen>().Find("awards_screen")->Open();
    ASSERT_EQ(Play("wait @awards\nwait 1"), "");
    EXPECT_EQ(Shelf().size(), 4u);
    EXPECT_EQ(Play("settle\nexpect @award#4\nexpect @award/texts/line/text \"0/31\""), "")
        << "the player sees them";
    EXPECT_EQ(Play("tap @award/button#2\nwait @dc_calendar\nexpect @days/title \"July 2026\""), "");
}

TEST_F(Daily, APackWithoutASoundAddressIsntWaitedFor) {
    Server.Get("/odd/api/v1/dc-content", [](const httplib::Request&, httplib::Response& response) {
        const DailyCatalog catalog{.Content = {{KeyOf(Of(2026, 8, 1)), 8, 202608, 1}},
            .Files = {{.FileId = 8, .Url = "../8", .UpdatedAt = 1}},
            .Cdn = {"http://servers.test/daily1"}};
        response.set_content(*core::WriteRecord(catalog), "application/octet-stream");
    });
    UseSettings("shipsLevels=\"false\"", "odd");
    Start();
    Press(Today());
    EXPECT_EQ(Play("wait 2\nexpect @popup"), "");
    EXPECT_FALSE(Facade().Play().IsWaiting());
}

/// That month's cup has its picture on a server that fails.
struct CupWithoutPicture : Daily {
    void StartIn(engine::Date month) {
        Server.Get("/odd/api/v1/dc-content", [month](const httplib::Request&, httplib::Response& response) {
            constexpr std::uint32_t onlyOnTheServer = 10801;
            const std::uint32_t file = PackOf(month);
            const DailyCatalog catalog{.Content = {{KeyOf(month), file, onlyOnTheServer, 1}},
                .Files = {{.FileId = file, .Url = std::to_string(file), .UpdatedAt = 1}},
                .Cdn = {"http://servers.test/daily1"}};
            response.set_content(*core::WriteRecord(catalog), "application/octet-stream");
        });
        Server.SetFaults("/awards/pictures", {{.Status = 503}}, true);
        UseSettings("shipsLevels=\"false\"", "odd");
        Start();
        ASSERT_EQ(Play("settle"), "");
        Progress().TutorialSeen();
    }
    static float Light(const char* node) {
        return engine::FindShown(node)->Get<engine::CanvasGroup>()->Alpha;
    }
    using Picture = awards::AwardPicture::State;
    /// In the month of August.
    static Picture Cup() {
        const auto pages = engine::Scenes().Top().AllBelow<MonthPage>();
        return (*std::ranges::find(pages, Of(2026, 8, 1), &MonthPage::Month))->Cup().GetState();
    }
};

TEST_F(CupWithoutPicture, GetsItLaterByItself) {
    StartIn(Of(2026, 8, 1));
    ASSERT_EQ(Play("offline\nserver /awards/pictures fine"), "");
    Open();
    ASSERT_EQ(Play("wait 20"), "");
    EXPECT_EQ(Cup(), Picture::Late);
    EXPECT_EQ(std::ranges::count(DailyEvents(), "dc_toast_show screen=\"calendar\" type=\"offline\""), 1);
    ASSERT_EQ(Play("online\nwait 3"), "");
    EXPECT_EQ(Cup(), Picture::Shown);
}

TEST_F(CupWithoutPicture, GetsItSoonAfterAStartWithoutNetwork) {
    Start();
    ASSERT_EQ(Play("offline\nwait 100\nonline"), "");
    Facade().OpenCalendar({});
    ASSERT_EQ(Play("wait @dc_calendar\nwait 3"), "");
    EXPECT_EQ(Cup(), Picture::Shown);
}

TEST_F(CupWithoutPicture, IsToldForFiveSecondsInEachVisit) {
    StartIn(Of(2026, 8, 1));
    services::Screens().OpenMenu();
    Open();
    EXPECT_EQ(Play("wait 7\nexpect @toast\ntap @toast/card/close\nwait 1\ngone @toast\n"
                   "tap @dc_calendar/safe_area/tab_bar/buttons/me\nwait 1\nback\n"
                   "wait 3\ngone @toast\nwait 4\nexpect @toast\nwait 5\ngone @toast"),
        "");
}

TEST_F(CupWithoutPicture, LeavesASignWhenItIsLongInComing) {
    StartIn(Of(2026, 8, 1));
    Facade().OpenCalendar({});
    ASSERT_EQ(Play("wait @dc_calendar\nwait 1"), "");
    EXPECT_EQ(Cup(), Picture::Loading);
    ASSERT_EQ(Play("wait 7"), "");
    EXPECT_EQ(Cup(), Picture::Late);
    EXPECT_EQ(std::ranges::count(DailyEvents(), "dc_toast_show screen=\"calendar\" type=\"error\""), 1);
    ASSERT_EQ(Play("server /awards/pictures fine\nwait 10"), "");
    EXPECT_EQ(Cup(), Picture::Shown) << "it comes by itself";
}

TEST_F(CupWithoutPicture, IsAskedForAgainWhenThePlayerComesBackToItsMonth) {
    StartIn(Of(2026, 8, 1));
    Open();
    ASSERT_EQ(Play("wait 7\nserver /awards/pictures fine\ntap @previous\nwait 1"), "");
    EXPECT_EQ(Cup(), Picture::Late);
    ASSERT_EQ(Play("tap @next\nwait 1"), "");
    EXPECT_EQ(Cup(), Picture::Shown);
}

TEST_F(CupWithoutPicture, HasNoLightUntilThePictureComes) {
    StartIn(Of(2026, 8, 1));
    Open();
    EXPECT_EQ(Light("flares/half"), 0);
    ASSERT_EQ(Play("server /awards/pictures fine\nwait 12"), "");
    ASSERT_EQ(Cup(), Picture::Shown);
    EXPECT_EQ(Light("flares/half"), 1);
}

TEST_F(CupWithoutPicture, LeavesASignWhereNobodyKnowsIt) {
    StartIn(Of(2026, 7, 1));
    Open();
    EXPECT_EQ(Cup(), Picture::Loading);
    ASSERT_EQ(Play("wait 7"), "");
    EXPECT_EQ(Cup(), Picture::Late);
}

TEST_F(CupWithoutPicture, LeavesNoSignOfThatBehindThePicture) {
    StartIn(Of(2026, 7, 1));
    for (int day = 1; day <= 31; ++day) Progress().Set(Of(2026, 7, day), 1);
    ASSERT_EQ(Play("server /awards/pictures fine\nserver /awards/pictures late 20"), "");
    Facade().OpenCalendar({});
    ASSERT_EQ(Play("wait @dc_get_award\nwait 7\nexpect @won/failed"), "");
    EXPECT_EQ(Light("trophy/rays"), 0);
    EXPECT_EQ(Light("buttons/collect"), 1) << "the window has appeared";
    ASSERT_EQ(Play("wait 20"), "");
    EXPECT_EQ(Light("trophy/rays"), 1);
    EXPECT_EQ(Play("expect @won/picture\ngone @won/failed\ngone @locked/blank\ngone @locked/failed"), "");
}

TEST_F(Daily, AuthorsPlayTheirLevelsFromAFolder) {
    UseSettings("levelFolder=\"" + Data() + "/drafts\"");
    Write(engine::Path(Data()) / "drafts" / "08" / "14",
        R"({"width": 2, "height": 1, "difficulty": "Easy", "arrows": [
            {"nodalPoints": [{"column": 1, "row": 1}, {"column": 2, "row": 1}]}]})");
    Start();
    Begin(Today());
    EXPECT_EQ(Play("expect @counter/number 1"), "");
    Press(Today().AddDays(-1));
    EXPECT_EQ(Play("wait @popup"), "") << "that day has no drawing";
    Write(engine::Path(Data()) / "drafts" / "08" / "013.txt", "Easy\n╶─▶\n");
    ASSERT_TRUE(Facade().Levels().Find(Today().AddDays(-1)));
    EXPECT_EQ(Facade().Levels().Find(Today().AddDays(-1))->Arrows.size(), 1u);
}

TEST_F(Daily, ABegunDayGoesOnWithItsBoardThoughAnUpdateBringsAnotherLevel) {
    UseSettings("levelFolder=\"" + Data() + "/drafts\"");
    const engine::Path drawing = engine::Path(Data()) / "drafts" / "08" / "205.txt";  // the second Friday
    Write(drawing, "Easy\n╶─▶\n╶─▶\n╶─▶\n");
    Start();
    Begin(Today());
    ASSERT_EQ(Play("release\nwait 1\nexpect @counter/number 2\nback\nwait @dc_calendar\nsettle"), "");
    Write(drawing, "Easy\n╶─▶\n");
    Restart();
    Open();
    EXPECT_EQ(Play("tap @controls/play\nwait @action_sheet\nsettle\ntap @continue\nwait @game_window\n"
                   "wait 2\nexpect @counter/number 2"),
        "");
}

TEST_F(Daily, ADamagedPackIsReplacedAlsoWithoutANetwork) {
    Start();
    Settle();
    ASSERT_EQ(Play("server /api/v1/dc-content edition 1"), "");
    Restart();
    Settle();
    ASSERT_EQ(Play("offline"), "");
    const auto level = Facade().Levels().Find(Today());
    ASSERT_TRUE(level);
    ASSERT_TRUE(engine::Files().Exists(Pack(Today())));
    ASSERT_TRUE(engine::Files().Write(Pack(Today()), "damaged"));
    const auto again = Facade().Levels().Find(Today());
    ASSERT_TRUE(again);
    EXPECT_EQ(*again, *level);
}

TEST_F(Daily, ANewerEditionIsFetchedFromTheNetworkThatHasItWhole) {
    Start();
    Settle();
    ASSERT_EQ(Play("server /api/v1/dc-content edition 1\nserver /daily1 wrong"), "");
    DailyEvents();
    Restart();
    Settle();
    const Texts events = DailyEvents();
    EXPECT_EQ(std::ranges::count(events, "dc_download_pack_finish id=806 success=1 error=\"\""), 1);
    EXPECT_TRUE(Facade().Levels().Find(Today()));
    Restart();
    Settle();
    EXPECT_EQ(std::ranges::count_if(
                  DailyEvents(), [](const auto& event) { return event.starts_with("dc_download_pack"); }),
        0);
}

TEST_F(Daily, TheFilesOfOlderGamesAreTakenOverOnce) {
    DailyModuleData old{.FirstMonthDate = KeyOf(Of(2026, 1, 1)), .IsTutorialShown = true};
    old.Months[KeyOf(Of(2026, 2, 1))] = {
        .Key = KeyOf(Of(2026, 2, 1)), .Days = std::vector<float>(28, 0.9999995f)};
    old.Months[KeyOf(Of(2026, 8, 1))] = {.Key = KeyOf(Of(2026, 8, 1)), .Days = {1, 0.5f}};
    const engine::Path file = engine::Path(Data()) / "files" / "save" / "ops" / ModuleFolder / "ModuleData";
    Write(file, core::WriteRecord(old).ValueOr(""));
    Start();
    Settle();
    for (const char* when : {"at once", "after a restart"}) {
        SCOPED_TRACE(when);
        EXPECT_EQ(Facade().Calendar().Months().size(), 8u);
        EXPECT_TRUE(Progress().IsTutorialSeen());
        EXPECT_EQ(Progress().DoneDays(Of(2026, 8, 1)), 1);
        EXPECT_FLOAT_EQ(Progress().Of(Of(2026, 8, 2)), 0.5f);
        EXPECT_EQ(Progress().DoneDays(Of(2026, 2, 1)), 28) << "almost done was done";
        EXPECT_FALSE(engine::Files().Exists(file));
        Restart();
        Settle();
    }
    Write(file, "left beside the newer record");
    NewEvents();
    Restart();
    Settle();
    EXPECT_EQ(std::ranges::count_if(
                  NewEvents(), [](const auto& event) { return event.starts_with("game_handled"); }),
        0);
}

TEST_F(Daily, WhoDeclinesASecondChanceSeesHowFarTheyCame) {
    Start();
    Begin(Of(2026, 8, 13));
    for (int i = 0; i < 12; ++i) ASSERT_EQ(Play("release\nwait 1"), "");
    const float reached = Progress().Of(Of(2026, 8, 13));
    EXPECT_GT(reached, 0.2f);
    ASSERT_EQ(Play("mistake\nwait 2\nmistake\nwait 2\nmistake\nwait 2\ntap @panel/cancel\nwait 4"), "");
    LeaveAd();
    const std::string percent = std::to_string(static_cast<int>(reached * 100));
    EXPECT_EQ(Play("expect @heading/title \"" + percent + "% clear\""), "");
    EXPECT_EQ(Play("gone @buttons/next/face/lines/note"), "") << "another try is no next level";
    EXPECT_EQ(Progress().Of(Of(2026, 8, 13)), 0) << "it begins anew";
    DailyEvents();
    ASSERT_EQ(Play("back\nwait @dc_calendar"), "");
    EXPECT_EQ(DailyEvents().front(), "dc_lose_screen_close type=\"widget\" action=\"back\"");
}

TEST_F(Daily, HeartsOfALateVideoCountAfterTheLossToo) {
    Start();
    Begin(Of(2026, 8, 13));
    ASSERT_EQ(
        Play("release\nwait 1\nrelease\nwait 1\nmistake\nwait 2\nmistake\nwait 2\nmistake\nwait 2"), "");
    Game->Answer(platform::AndroidModule::Ads, R"({"rewarded": {"opensAfter": 12}})");
    ASSERT_EQ(Play("tap @panel/ad_button\nwait 11\ntap @panel/cancel\nwait @native_screen"), "");
    LeaveAd();
    ASSERT_EQ(Play("tap @buttons/next\nwait 2"), "");
    LeaveAd();
    EXPECT_EQ(Play("wait @game_window\nwait 3\nexpect @lives/3/full"), "");
    EXPECT_GT(Progress().Of(Of(2026, 8, 13)), 0) << "the level goes on";
}

TEST_F(Daily, WhoDeletesTheirDataBeginsAnewWithAllLevels) {
    Start();
    Begin(Of(2026, 8, 13));
    Win();
    ASSERT_EQ(Play("offline"), "");
    Game->Get<core::LocalStorage>().RemoveUserData();
    EXPECT_EQ(Facade().Calendar().Months().back().Cup.Stars, 0);
    EXPECT_FALSE(engine::Files().Exists(Pack(Today())));
    Game->App.Run(1);
    EXPECT_TRUE(Facade().Levels().Find(Today()));
}

TEST(DailyPacksTest, APackThatComesLateBringsNoOlderEditionBack) {
    const TempFolder folder;
    const engine::TestApp app({.Data = folder.Path()});
    core::LocalStorage storage;
    DailyPacks packs(storage);
    const engine::Date august = engine::Date::Of(2026, 8, 1);
    const auto file = [](std::uint32_t id, std::string_view bytes) {
        return DailyFile{.FileId = id, .Crc = core::Crc32Algorithm::Compute(bytes), .UpdatedAt = 1};
    };
    const DailyFile first = file(1, "first"), second = file(2, "second");
    const auto publish = [&](const DailyFile& pack, std::uint32_t edition) {
        packs.Accept(DailyCatalog{.Content = {{KeyOf(august), pack.FileId, 202608, edition}},
                         .Files = {first, second}},
            "",
            1);
    };
    publish(first, 1);
    ASSERT_TRUE(packs.Save(first, "first"));
    publish(second, 2);
    EXPECT_EQ(packs.Find(august)->FileId, first.FileId) << "until the second is here";
    publish(first, 3);  // taken back while the second was on its way
    ASSERT_TRUE(packs.Save(second, "second"));
    EXPECT_EQ(packs.Find(august)->FileId, first.FileId);

    // The first is lost. A pack that ships with the game stands in for it, but only until it is back.
    ASSERT_TRUE(storage.Finish());
    ASSERT_TRUE(engine::Files().Remove(core::ApplicationUtils::OpsResources() / ModuleFolder / "1"));
    const DailyFile shipped = file(3, "shipped");
    packs.SaveShipped({{{KeyOf(august), shipped.FileId, 202608, 1}, shipped, "shipped"}});
    EXPECT_EQ(packs.Find(august)->FileId, shipped.FileId);
    ASSERT_TRUE(packs.Save(first, "first"));
    EXPECT_EQ(packs.Find(august)->FileId, first.FileId);

    DailyFile better = file(1, "better");
    better.UpdatedAt = 2;
    ASSERT_TRUE(packs.Save(better, "better"));
    ASSERT_TRUE(packs.Save(first, "first"));  // from a network that was down for a while
    EXPECT_EQ(packs.Find(august)->Crc, better.Crc);
}

TEST(DailyPacksTest, WhoeverHearsOfAPackSavesApartFromIt) {
    const TempFolder folder;
    const engine::TestApp app({.Data = folder.Path()});
    core::LocalStorage storage;
    DailyPacks packs(storage);
    const engine::Tracked listener;
    bool isApart = false;
    packs.Changed.Add(listener, [&] { isApart = !storage.Disk().IsInDeed(); });
    ASSERT_TRUE(packs.Save({.FileId = 1, .Crc = core::Crc32Algorithm::Compute("pack")}, "pack"));
    EXPECT_TRUE(isApart) << "a full disk would refuse a cup with the pack";
}

TEST(DailyRecords, TheFileOfProgressIsAsEarlierGamesWriteIt) {
    DailyModuleData data{.IsTutorialShown = true};
    data.Months[86400] = {.Key = 86400, .Days = {1}};
    constexpr unsigned char expected[] = {2,
        6,
        1,
        205,
        2,
        205,
        3,
        200,
        4,
        211,
        205,
        3,
        5,
        208,
        6,
        200,  //
        3,
        4,
        1,
        205,
        2,
        200,
        3,
        200,
        4,
        209,
        213};
    const std::string bytes = core::WriteRecord(data).ValueOr("");
    ASSERT_GT(bytes.size(), 46u);
    EXPECT_EQ(bytes.substr(19, 27), std::string(std::begin(expected), std::end(expected)));
    EXPECT_EQ(bytes[46], 2) << "the module's record comes first";
    EXPECT_EQ(core::ReadRecord<DailyModuleData>(bytes)->Months.at(86400).Days, (std::vector<float>{1}));
}

TEST_F(Daily, TheCatalogIsAskedForInEachSessionAndOnEachDay) {
    const auto asked = [this] {
        const auto all = Server.Requests();
        return std::ranges::count(all, "GET /api/v1/dc-content");
    };
    Start();
    Settle();
    EXPECT_GE(asked(), 1);
    auto& daily = Game->Get<services::IDailyChallengeFacade>();
    const engine::Tracked feature;
    int days = 0, answers = 0;
    daily.OnDateChanged.Add(feature, [&] { ++days; });
    daily.OnContentUpdated.Add(feature, [&] { ++answers; });
    for (const char* night : {"background 1h", "background 10", "wait 30"}) {
        SCOPED_TRACE(night);
        const auto before = asked();
        days = answers = 0;
        const engine::Date beforeMidnight = Today() + engine::Duration::Seconds(OneDay - 5);
        Game->App.Time().Utc = engine::Clock().ToUtc(beforeMidnight);
        ASSERT_EQ(Play(night), "");
        ASSERT_EQ(Play("wait 60\nsettle"), "");
        EXPECT_GT(asked(), before);
        EXPECT_EQ(days, 1);
        EXPECT_EQ(answers, asked() - before);
    }
}

TEST_F(Daily, RemindersComeWhenThePlayerIsAwake) {
    Start();
    Settle();
    const struct {
        const char *Left, *Reminded;
    } rows[] = {
        {"2026-08-14T14:30:12", "15 14:30:12"},
        {"2026-08-14T10:00:00", "15 10:00:00"},
        {"2026-08-14T21:59:00", "15 21:59:00"},
        {"2026-08-14T22:00:05", "15 18:58:05"},
        {"2026-08-14T09:59:00", "15 18:58:00"},
    };
    for (const auto& [left, reminded] : rows) {
        SCOPED_TRACE(left);
        Game->App.Time().Utc = *engine::Date::Parse(left) - Game->App.Time().Offset;
        const auto reminders = Reminders().GetNotifications();
        ASSERT_EQ(reminders.size(), 7u);
        EXPECT_EQ(reminders.front().TimeToShow.Format("dd HH:mm:ss"), reminded);
        EXPECT_EQ(reminders.back().TimeToShow - reminders.front().TimeToShow, engine::Duration::Days(6));
    }
}

}  // namespace
}  // namespace dailychallenge
