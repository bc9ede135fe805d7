#include "ui/windows/SafeAreas.h"

#include "engine/debug/TestApp.h"
#include "engine/scene/Template.h"
#include "ui/RegisterTypes.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace ui {
namespace {

/// A mark that stands before the borders in the file, so that it must wait for them.
engine::Node& ShowMark() {
    RegisterTypes();
    const auto screen = engine::ReadTemplate(R"(
        <Node name="screen"><Rect/><CanvasScaler/><Canvas/><Image color="#F4EFE6"/>
          <Node name="mark"><Rect anchors="0 0.5 1 0.5" size="-40 4"/><Image color="#C8553D"/>
            <PercentOfParentHeight percent="25" safeArea="borders" changeOnLandscape="true"
              percentOnLandscape="50"/></Node>
          <Node name="borders"><Rect anchors="0 0 1 1" size="0 0"/>
            <SafeAreaBorders fullScreen="." bottom="bottom" top="top" left="left"/>
            <Node name="bottom"><Rect anchors="0 0 1 0" pivot="0.5 0" size="0 99"/><Image color="#3B6FD8"/></Node>
            <Node name="top"><Rect anchors="0 1 1 1" pivot="0.5 1" size="0 99"/><Image color="#3B6FD8"/></Node>
            <Node name="left"><Rect anchors="0 0 0 1" pivot="0 0.5" size="99 0"/><Image color="#3B6FD8"/></Node>
          </Node></Node>)",
        "test");
    if (!screen) throw std::runtime_error(screen.Fault());
    return engine::Instantiate(**screen);
}

// To look at its pictures: FLETCH_SHOTS=FOLDER ui_tests --gtest_filter='SafeAreas.*'
TEST(SafeAreas, AShareOfTheHeightCountsFromTheSafeArea) {
    const struct {
        const char* Device;
        float Upright, Turned;  // units above the lower edge, of which 16 aren't safe
    } cases[] = {
        {"phone", 812 * 0.25f + 16, 375 * 0.5f + 16}, {"tablet", 1280 * 0.25f + 16, 800 * 0.5f + 16}};
    for (const auto& [device, upright, turned] : cases) {
        for (const bool startsTurned : {false, true}) {
            SCOPED_TRACE(std::string(device) + (startsTurned ? " turned" : ""));
            engine::TestApp app({.Device = device, .IsLandscape = startsTurned});
            engine::Node& screen = ShowMark();
            const engine::Rect& mark = engine::RectOf(*screen.Find("mark"));
            const auto height = [&] {
                app.Step();
                return mark.GetInsetFromParentEdge(engine::Edge::Bottom, engine::Edge::Bottom) + 2;
            };
            EXPECT_NEAR(height(), startsTurned ? turned : upright, 1e-2);
            if (const char* folder = std::getenv("FLETCH_SHOTS")) {
                app.Shot(std::string(folder) + "/" + device + (startsTurned ? "_turned.png" : ".png"));
            }
            app.Device().Turn();
            EXPECT_NEAR(height(), startsTurned ? upright : turned, 1e-2);

            auto& place = *screen.Find("mark")->Get<PercentOfParentHeight>();
            place.SetChangeOnLandscape(false);
            place.SetPercent(0);
            EXPECT_NEAR(height(), 16, 1e-2);
        }
    }
}

TEST(SafeAreas, BordersAreMeasuredInTheRectangleThatCodeChooses) {
    engine::TestApp app;
    engine::Node& screen = ShowMark();
    auto& borders = *screen.Find("borders")->Get<SafeAreaBorders>();
    app.Step();
    EXPECT_NEAR(borders.Top()->Height(), 44, 1e-3);
    EXPECT_NEAR(borders.Left()->Width(), 0, 1e-3);
    EXPECT_FALSE(borders.Right());
    auto& half = screen.Add("half").Add<engine::Rect>();
    half.SetSize({375, 406});
    borders.SetFullScreen(half);
    app.Step();
    EXPECT_NEAR(borders.Top()->Height(), 22, 1e-3);
    EXPECT_NEAR(borders.Bottom()->Height(), 8, 1e-3);
}

TEST(SafeAreas, ApplyForceAsksTheDeviceDuringAPause) {
    engine::TestApp app;
    engine::Node& screen = ShowMark();
    auto& borders = *screen.Find("borders")->Get<SafeAreaBorders>();
    core::ScreenUtils::SetAndroidBottomSafeArea(30);
    app.Step();
    core::ScreenUtils::SetPauseSafeAreaUpdate(true);
    app.Device().ShowsStatusBar = false;
    app.Step();
    EXPECT_NEAR(borders.Top()->Height(), 44, 1e-3);
    EXPECT_NEAR(borders.Bottom()->Height(), 30, 1e-3);
    borders.ApplyForce();
    EXPECT_NEAR(borders.Top()->Height(), 0, 1e-3);
}

}  // namespace
}  // namespace ui
