#include "engine/debug/TestApp.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Material.h"
#include "engine/input/ScrollView.h"
#include "engine/layout/Rect.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/BezierPath.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class TweenTargets : public testing::Test {
protected:
    TestApp _app;
    Node& _node = Scenes().Top().Add("node");
};

TEST_F(TweenTargets, ATurnGoesTheShortestWayUnlessWritten) {
    const struct {
        const char* Name;
        float From, To;
        Turn Way;
        float Halfway;  // give or take full turns
    } cases[] = {
        {"over the seam", 350, 10, Turn::Shortest, 0},
        {"back over the seam", 10, -10, Turn::Shortest, 0},
        {"half a turn up", 0, 180, Turn::Shortest, 90},
        {"half a turn down", 0, -180, Turn::Shortest, -90},
        {"a full turn has no way", 0, 360, Turn::Shortest, 0},
        {"as written", 0, 360, Turn::Written, 180},
        {"written down", -180, -360, Turn::Written, -270},
    };
    for (const auto& [name, from, to, way, halfway] : cases) {
        SCOPED_TRACE(name);
        _node.Rotation = from;
        Rotate(_node, to, 1, way).Ease(Ease::Linear);
        _app.Step(0.5);
        EXPECT_NEAR(std::remainder(_node.Rotation - halfway, 360.0f), 0, 1e-3);
        _app.Step(0.5);
        EXPECT_EQ(_node.Rotation, to);
    }
}

TEST_F(TweenTargets, AMirroredPictureSwellsWithoutTurningOver) {
    _node.Scale = {-1, 1};
    Scale(_node, 2, 1).Ease(Ease::Linear);
    _app.Run(0.5);
    EXPECT_NEAR(_node.Scale.X, -1.5f, 0.05f);
    EXPECT_NEAR(_node.Scale.Y, 1.5f, 0.05f);
}

TEST_F(TweenTargets, APathIsWalkedAtEvenSpeed) {
    // Control points crowd the start, so equal steps of the curve's own parameter would begin slowly.
    MoveAlong(_node, {{100, 0}, {0, 0}, {10, 0}, {100, 50}, {100, 10}, {100, 20}}, 3).Ease(Ease::Linear);
    _node.SetPosition({0, 0});
    for (int i = 1; i <= 6; ++i) {
        _app.Step(0.5);
        const float way = 25.0f * static_cast<float>(i);
        EXPECT_NEAR(_node.Position().X, std::min(way, 100.0f), 0.5f);
        EXPECT_NEAR(_node.Position().Y, std::max(way - 100, 0.0f), 0.5f);
    }
}

TEST_F(TweenTargets, AnArcGoesAroundItsCenter) {
    for (const bool isRightSide : {false, true}) {
        SCOPED_TRACE(isRightSide);
        const auto arc = TryGetBezierPointsForCurveOnCircle({0, 0}, {30, 40}, 35, isRightSide);
        ASSERT_TRUE(arc);
        const BezierPath path({0, 0}, arc->Points);
        for (const float share : {0.0f, 0.3f, 0.5f, 0.8f, 1.0f})
            EXPECT_NEAR((path.At(share) - arc->Center).Length(), 35, 0.1f);
        EXPECT_EQ(path.At(0.5f).X < 15, !isRightSide) << "left of the way, which goes up and to the right";
    }
    EXPECT_NEAR(TryGetBezierPointsForCurveOnCircle({0, 0}, {2, 0}, 1, false)->Radius, 1.001f, 1e-5f);
    EXPECT_FALSE(TryGetBezierPointsForCurveOnCircle({2, 0}, {2, 0}, 1, false));
}

TEST_F(TweenTargets, AShakeFadesAndComesToRest) {
    _node.SetPosition({7, 3});
    Shake(_node, 1, 10, 4);
    float early = 0, late = 0;
    for (int i = 0; i < 99; ++i) {
        _app.Step(0.01);
        float& most = i < 50 ? early : late;
        most = std::max(most, std::abs(_node.Position().X - 7));
    }
    EXPECT_GT(early, 8);
    EXPECT_LE(early, 10);
    EXPECT_LT(late, 5);
    EXPECT_GT(late, 2);
    _app.Step(0.01);
    EXPECT_EQ(_node.Position(), (Vec2{7, 3}));
}

TEST_F(TweenTargets, AListScrollsAndTellsSo) {
    Rect& view = _node.Add<Rect>();
    view.SizeDelta = {100, 100};
    Rect& content = _node.Add("content").Add<Rect>();
    content.SizeDelta = {100, 500};
    ScrollView& scroll = _node.Add<ScrollView>();
    scroll.Content = content;
    scroll.SetPosition({0, 1});
    _app.Step();
    int changes = 0;
    scroll.Changed.Add(scroll, [&] { ++changes; });
    ScrollY(scroll, 0.25f, 1);
    for (int i = 0; i < 10; ++i) _app.Step(0.1);
    EXPECT_NEAR(scroll.Position().Y, 0.25f, 1e-4);
    EXPECT_EQ(changes, 10);
}

TEST_F(TweenTargets, AListScrollsUntilOneOfItsPartsIsInTheMiddle) {
    _node.Add<Rect>().SizeDelta = {100, 200};
    Rect& window = _node.Add("window").Add<Rect>();
    window.SizeDelta = {100, 100};
    Rect& content = window.GetNode().Add("content").Add<Rect>();
    content.SizeDelta = {100, 500};
    Rect& part = content.GetNode().Add("part").Add<Rect>();
    ScrollView& scroll = _node.Add<ScrollView>();
    scroll.Content = content;
    scroll.Viewport = window;
    const struct {
        const char* Name;
        float Inset, Wanted;
    } cases[] = {{"in the middle", 240, 0.5f},
        {"further up", 340, 0.75f},
        {"at the top", 480, 1},
        {"at the lower end", 0, 0}};
    for (const auto& [name, inset, wanted] : cases) {
        part.PinTo(Edge::Bottom, inset, 20);
        scroll.SetPosition({0, 0.2f});
        EXPECT_NEAR(GetVerticalNormalizedPositionOnElement(scroll, part), wanted, 1e-4) << name;
    }
    content.SizeDelta = {100, 50};
    EXPECT_EQ(GetVerticalNormalizedPositionOnElement(scroll, part), scroll.Position().Y) << "all of it fits";
}

/// A plain square: what is drawn doesn't matter here.
class Square final : public Graphic {
public:
    void BuildMesh(MeshBuilder&) override {}
};

TEST_F(TweenTargets, LooksReachTheirEnds) {
    Square& square = _node.Add<Square>();
    CanvasGroup& group = _node.Add<CanvasGroup>();
    const auto material = std::make_shared<Material>();
    const Color gold{1, 0.8f, 0.2f, 1};
    Sequence(_node)
        .Append(Recolor(square, gold, 1))
        .Join(Recolor(_node, material, "glow", gold, 1))
        .Join(Fade(group, 0.5f, 1))
        .Append(Fade(square, 0, 1));
    _app.Step(1);
    EXPECT_EQ(square.Color, gold);
    EXPECT_EQ(material->GetColor("glow"), gold);
    EXPECT_EQ(group.Alpha, 0.5f);
    _app.Step(1);
    EXPECT_EQ(square.Color, gold.WithAlpha(0));
}

TEST_F(TweenTargets, CountersShowWholeNumbersAndEndExactly) {
    std::vector<std::int64_t> seen;
    Count(_node, 16'777'216, 16'777'219, 0.3f, [&](std::int64_t n) { seen.push_back(n); }).Ease(Ease::Linear);
    for (int i = 0; i < 3; ++i) _app.Step(0.1);
    EXPECT_EQ(seen, (std::vector<std::int64_t>{16'777'217, 16'777'218, 16'777'219}));
}

/// Makes a tween from its hook and looks at the value when the frame is laid out.
class Mover final : public Component {
public:
    void OnFrame(float) override {
        if (!_move.Active()) _move = ScaleX(GetNode(), 10, 1).FromAtStart(5).Ease(Ease::Linear);
    }

private:
    Tween _move;
};

TEST_F(TweenTargets, ATweenMadeByAHookStandsAtItsStartInThatFrame) {
    _node.Add<Mover>();
    _app.Step(0.1);
    EXPECT_EQ(_node.Scale.X, 5);
    _app.Step(0.1);
    EXPECT_FLOAT_EQ(_node.Scale.X, 5.5f);
}

TEST_F(TweenTargets, ADestroyedNodeEndsItsTweensInsideTheCall) {
    std::string log;
    Ref<Node> node = _node;
    ScaleX(_node, 10, 1).OnComplete([&] { log += "C"; }).OnKill([&] {
        log += node ? "K with it" : "K without it";
    });
    _app.Step(0.1);
    Destroy(_node);
    EXPECT_EQ(log, "K without it");
    EXPECT_TRUE(RunningTweens().empty());
}

TEST_F(TweenTargets, AFaultInACallbackIsReportedAndTheRestGoesOn) {
    std::string log;
    std::string fault;
    App::Current().Failed.Add(
        App::Current(), [&](const std::string&, const std::string& text) { fault = text; });
    Sequence(_node)
        .Call([] { throw std::runtime_error("on purpose"); })
        .Append(ScaleX(_node, 10, 1))
        .OnComplete([&] { log = "C"; });
    _app.Step(1);
    EXPECT_EQ(fault, "on purpose");
    EXPECT_EQ(_node.Scale.X, 10);
    EXPECT_EQ(log, "C");
}

}  // namespace
}  // namespace engine
