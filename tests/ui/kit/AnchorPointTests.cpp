#include "ui/kit/AnchorPoint.h"

#include "engine/debug/TestApp.h"
#include "engine/scene/Scenes.h"

#include <gtest/gtest.h>

namespace ui {
namespace {

TEST(AnchorPoint, TellsOnceAFrameThatItHasMoved) {
    engine::TestApp app;
    engine::Node& panel = engine::Scenes().Top().Add("panel");
    panel.Add<engine::Rect>();
    panel.Add("button").Add<engine::Rect>();
    auto& anchor = panel.Find("button")->Add<AnchorPoint>();
    int changes = 0;
    anchor.HasChanged.Add(anchor, [&] { ++changes; });
    const auto changesAfter = [&](const std::function<void()>& step) {
        changes = 0;
        step();
        app.Step();
        return changes;
    };
    EXPECT_EQ(changesAfter([] {}), 1) << "its first place";
    EXPECT_EQ(changesAfter([] {}), 0);
    EXPECT_EQ(changesAfter([&] { panel.SetPosition({30, 0}); }), 1) << "with its parent";
    EXPECT_EQ(changesAfter([&] {
        anchor.AnchorTransform().SetSize({50, 20});
        panel.Rotation = 90;
        anchor.MarkDirty();
    }),
        1);
    EXPECT_EQ(changesAfter([&] { anchor.MarkDirty(); }), 1) << "as asked";
    EXPECT_EQ(changesAfter([] {}), 0);
}

}  // namespace
}  // namespace ui
