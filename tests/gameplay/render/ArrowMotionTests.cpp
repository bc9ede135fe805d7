#include "engine/debug/TestApp.h"
#include "gameplay/render/ArrowController.h"
#include "ui/RegisterTypes.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

TEST(ArrowMotion, ALaunchedArrowGetsFasterAndFaster) {
    engine::TestApp app;
    ui::RegisterTypes();
    const auto model = std::make_shared<ArrowModel>(0, std::vector<engine::Vec2>{{0, 0}, {0, 2}, {3, 2}});
    ArrowController arrow(model);
    arrow.LaunchArrow();
    for (const auto& [seconds, way] :
        {std::pair(0.1, 0.6f), {0.25, 3.75f}, {0.5, 15.0f}, {1, 45.0f}, {2, 105.0f}}) {
        app.Run(seconds - engine::Clock().Time);
        EXPECT_NEAR(model->Distance, way, 0.01f) << seconds;
    }
    app.Run(1);
    EXPECT_NEAR(model->Distance, 105, 0.01f);
}

TEST(ArrowMotion, ATapDuringABounceGoesOnWhereTheArrowIs) {
    engine::TestApp app;
    ui::RegisterTypes();
    const auto model = std::make_shared<ArrowModel>(0, std::vector<engine::Vec2>{{0, 0}, {0, 2}});
    ArrowController arrow(model);
    int ended = 0;
    arrow.PlayArrowCollision(3).OnComplete([&] { ++ended; });
    app.Run(0.15);
    arrow.PlayArrowCollision(3).OnComplete([&] { ++ended; });
    app.Run(0.02);
    EXPECT_GT(model->Distance, 2.5f) << "it jumps back to its place";
    app.Run(1);
    EXPECT_EQ(model->Distance, 0);
    EXPECT_EQ(ended, 2);

    arrow.PlayArrowCollision(3).OnComplete([&] { ++ended; });
    app.Run(0.15);
    arrow.LaunchArrow();  // the way is free now
    EXPECT_EQ(ended, 3);
    app.Run(0.02);
    EXPECT_GT(model->Distance, 2.5f);
}

TEST(ArrowMotion, AnArrowInTheWayThatIsTappedItselfStaysRed) {
    engine::TestApp app;
    ui::RegisterTypes();
    const auto model = std::make_shared<ArrowModel>(0, std::vector<engine::Vec2>{{0, 0}, {0, 2}});
    ArrowController arrow(model);
    arrow.HighlightAsCollidedArrow(ArrowState::Default);
    app.Run(0.05);
    arrow.PlayArrowCollision(3);
    app.Run(1);
    EXPECT_EQ(model->Color.ToBytes(), ArrowController::ColorOf(ArrowState::Mistake).ToBytes());
}

TEST(ArrowMotion, AnArrowSlidesAlongItsOwnPath) {
    const ArrowPath path({{0, 0}, {0, 2}, {3, 2}});
    using Points = std::vector<engine::Vec2>;
    const struct {
        const char* Name;
        float Distance, Length;
        Points Expected;
    } cases[] = {
        {"at rest", 0, 5, {{0, 0}, {0, 2}, {3, 2}}},
        {"half grown", 0, 1, {{0, 0}, {0, 1}}},
        {"on its way", 1, 5, {{0, 1}, {0, 2}, {4, 2}}},
        {"its tail has passed the corner", 3, 5, {{1, 2}, {6, 2}}},
        {"gone", 10, 5, {{8, 2}, {13, 2}}},
    };
    for (const auto& [name, distance, length, expected] : cases) {
        Points points;
        path.Place(distance, length, points);
        // Points on a straight stretch don't show.
        for (std::size_t i = 1; i + 1 < points.size();) {
            const engine::Vec2 a = points[i] - points[i - 1], b = points[i + 1] - points[i];
            if (a.X * b.Y == a.Y * b.X) {
                points.erase(points.begin() + static_cast<std::ptrdiff_t>(i));
            } else {
                ++i;
            }
        }
        EXPECT_EQ(points, expected) << name;
    }
}

}  // namespace
}  // namespace gameplay
