#include "services/time/Timer.h"

#include "engine/debug/TestApp.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace services {
namespace {

TEST(Timer, CountsWholeTicksAndLosesTheRestAtAPause) {
    engine::TestApp app;
    Timer timer(1);
    timer.Start();
    timer.Start();
    app.Run(2.7);
    EXPECT_NEAR(timer.Time(), 2, 0.05);
    timer.Pause();
    app.Run(5);
    timer.Start();
    app.Run(1.1);
    EXPECT_NEAR(timer.Time(), 3, 0.05);

    app.Background(30);  // nobody paused it, so the device's sleep counts
    app.Run(1.1);
    EXPECT_GT(timer.Time(), 33);

    timer.Reset(false);
    timer.Reset(true);
    EXPECT_FALSE(timer.IsStarted());
    EXPECT_EQ(timer.Time(), 0);
    EXPECT_THROW(Timer(0), std::invalid_argument);
}

TEST(Timer, FrozenTimeIsNotCountedAndNothingBeforeItIsLost) {
    engine::TestApp app;
    TimerFreezable<bool> timer([](bool isFrozen) { return isFrozen; }, 1);
    timer.Start();
    app.Run(1.5);
    timer.SetFreezeStateData(true);
    EXPECT_NEAR(timer.Time(), 1.5, 0.05);
    app.Run(10);
    timer.SetFreezeStateData(true);
    EXPECT_NEAR(timer.Time(), 1.5, 0.05);
    timer.SetFreezeStateData(false);
    app.Run(1.1);
    EXPECT_GT(timer.Time(), 1.9);
    EXPECT_LT(timer.Time(), 2.7);
    timer.SetFreezeStateData(true);

    timer.Restart();  // starts frozen
    app.Run(3);
    EXPECT_TRUE(timer.IsStarted());
    EXPECT_NEAR(timer.Time(), 0, 0.05);
}

}  // namespace
}  // namespace services
