#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/state/DailyProgress.h"
#include "dailychallenge/state/Dates.h"
#include "engine/scene/Scenes.h"
#include "services/notifications/LocalNotificationScheduler.h"
#include "tests/FeatureTest.h"

namespace dailychallenge {
namespace {

using Texts = std::vector<std::string>;

constexpr double day = 24 * 3600;

struct Daily : FeatureTest {
    DailyChallengeFacade& Facade() { return Game->Get<DailyChallengeFacade>(); }
    static engine::Date Date(int year, int month, int day) { return engine::Date::Of(year, month, day); }

    /// From the calendar into the level.
    void Begin(engine::Date date) {
        Facade().OpenCalendar({});
        ASSERT_EQ(Play("wait @dc_calendar\nsettle"), "");
        Facade().Play().Press(date, PlayClickSource::calendar);
        ASSERT_EQ(Play("wait @game_window\nwait 2"), "");
    }
    void Win(engine::Date date) {
        Begin(date);
        ASSERT_EQ(Play("solve\nwait @buttons/continue\nwait 2"), "");
    }
};

TEST_F(Daily, AMonthDayByDayIsThirtyOneStarsAndOneCup) {
    Start();
    Restart(-13 * day);
    for (int date = 1; date <= 31; ++date) {
        SCOPED_TRACE(date);
        Settle();
        ASSERT_EQ(Today(), Date(2026, 8, date));
        EXPECT_EQ(*Facade().Calendar().Months().back().DayToOffer, Today());
        Win(Today());
        EXPECT_EQ(Facade().Progress().DoneDays(Today()), date);
        if (date < 31) Restart(day - Game->App.Time().Utc.TimeOfDay().TotalSeconds() + 10 * 3600);
    }
    EXPECT_EQ(Facade().Calendar().CupsToGive(), (std::vector<int>{3}));
}

}  // namespace
}  // namespace dailychallenge
