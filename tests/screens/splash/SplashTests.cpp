#include "engine/base/Log.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/run/App.h"
#include "screens/splash/SplashWindow.h"
#include "tests/screens/ScreenTest.h"

#include <gtest/gtest.h>

namespace screens {
namespace {

TEST(Splash, TheMarkStaysAndBreathesUntilTheGameIsReady) {
    ScreenApp app;
    int calls = 0, faults = 0;
    engine::Log().Message.Add(
        engine::App::Current(), [&](engine::LogKind kind, const std::string&, const std::string&) {
            faults += kind == engine::LogKind::Error;
        });
    app.Windows->Open<SplashWindowController>([&] { ++calls; });
    auto* view = app.Windows->GetView<SplashWindowView>();
    const engine::Node& logo = *engine::FindShown("splash_window/middle/logo");
    const auto& group = *logo.Get<engine::CanvasGroup>();
    bool isReady = false;
    view->SetReadiness([&] { return isReady; });
    EXPECT_FLOAT_EQ(logo.Scale.X, 1.35f);
    app.App.Run(0.7);
    EXPECT_FLOAT_EQ(logo.Scale.X, 1);
    EXPECT_FLOAT_EQ(group.Alpha, 1);
    app.App.Run(60.5);
    EXPECT_GT(logo.Scale.X, 1) << "a sign of life";
    EXPECT_FLOAT_EQ(group.Alpha, 1);
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(faults, 0) << "to wait is no fault";
    isReady = true;
    app.App.Run(0.4);
    EXPECT_FLOAT_EQ(group.Alpha, 0);
    EXPECT_EQ(calls, 1);
}

TEST(Splash, IsOverSoonWhenNothingIsMissing) {
    ScreenApp app;
    int calls = 0;
    app.Windows->Open<SplashWindowController>([&] { ++calls; });
    app.Windows->GetView<SplashWindowView>()->SetReadiness([] { return true; });
    app.App.Run(1.1);
    EXPECT_EQ(calls, 0) << "the mark wants to be seen";
    app.App.Run(0.2);
    EXPECT_EQ(calls, 1);
}

}  // namespace
}  // namespace screens
