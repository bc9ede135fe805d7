#include "core/runtime/Deadline.h"

#include "engine/base/Clock.h"
#include "engine/debug/TestApp.h"

#include <gtest/gtest.h>

namespace core {
namespace {

using engine::Duration;

class DeadlineTest : public testing::Test {
protected:
    std::function<void()> Count() {
        return [this] { ++_calls; };
    }
    engine::TestApp _app;
    int _calls = 0;
    Deadline _deadline;
};

TEST_F(DeadlineTest, CallsBackOnceWhenItsTimeHasCome) {
    _deadline.Start(engine::Clock().UtcNow() + Duration::Seconds(30), Count());
    _app.Run(29.9);
    EXPECT_EQ(_calls, 0);
    EXPECT_NEAR(_deadline.Left().TotalSeconds(), 0.1, 0.02);
    _app.Run(0.2);
    EXPECT_EQ(_calls, 1);
    EXPECT_FALSE(_deadline.IsRunning());
    EXPECT_EQ(_deadline.Left().Ticks, 0);
    _app.Run(60);
    EXPECT_EQ(_calls, 1);

    _deadline.Start(engine::Clock().UtcNow() - Duration::Days(1), [this] {
        ++_calls;
        _deadline.Start(engine::Clock().UtcNow() + Duration::Seconds(1), Count());
    });
    EXPECT_EQ(_calls, 1) << "never inside the call";
    _app.Run(0.1);
    EXPECT_EQ(_calls, 2);
    _app.Run(1.1);
    EXPECT_EQ(_calls, 3) << "it may be started anew from its own callback";
    _deadline.Start(engine::Clock().UtcNow() + Duration::Seconds(1), Count());
    _deadline.Stop();
    _app.Run(2);
    EXPECT_EQ(_calls, 3);
}

TEST_F(DeadlineTest, NoticesSleepAndAClockThatWasTurned) {
    _deadline.Start(engine::Clock().UtcNow() + Duration::Hours(5), Count());
    _app.Device().Pause.Raise(true);
    _app.Time().Advance(6 * 3600);  // a night asleep
    _app.Device().Pause.Raise(false);
    _app.Step();
    _app.Step();
    EXPECT_EQ(_calls, 1);

    _deadline.Start(engine::Clock().UtcNow() + Duration::Hours(5), Count());
    _app.Run(1);
    _app.Time().Utc = _app.Time().Utc + Duration::Hours(6);  // by hand, while the game runs
    _app.Run(11);
    EXPECT_EQ(_calls, 2);
}

TEST_F(DeadlineTest, AServersTimeGoesOnWhateverTheDeviceSays) {
    const engine::Date told = engine::Date::Of(2026, 1, 1);
    _deadline.Start(told + Duration::Seconds(30), Count(), ServerClock(told));
    _app.Time().Utc = _app.Time().Utc + Duration::Days(400);
    _app.Run(29);
    EXPECT_EQ(_calls, 0);
    _app.Run(1.5);
    EXPECT_EQ(_calls, 1);
}

}  // namespace
}  // namespace core
