#include "engine/base/Clock.h"
#include "engine/debug/TestApp.h"
#include "engine/input/Button.h"
#include "engine/input/ScrollView.h"
#include "engine/input/Slider.h"
#include "engine/input/TouchReceiver.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/LayoutPass.h"
#include "engine/layout/RowColumn.h"
#include "engine/run/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(ScrollMotion, FliesAndReturnsAlikeAtAnyFrameRate) {
    for (const float frame : {1 / 240.0f, 1 / 60.0f, 1 / 17.0f, 0.45f}) {
        SCOPED_TRACE(frame);
        const auto after = [frame](ScrollMotion motion, float seconds) {
            for (float left = seconds; left > 1e-5f; left -= frame)
                motion.CoastElastic(std::min(left, frame));
            return motion;
        };
        const ScrollMotion flung{.At = 0, .Velocity = 1000, .Low = -5000, .High = 5000};
        EXPECT_NEAR(after(flung, 0.9f).Velocity, 165, 0.2);
        EXPECT_NEAR(after(flung, 5).At, 499, 1);
        EXPECT_EQ(after(flung, 5).Velocity, 0);

        const ScrollMotion pulled{.At = 80, .Velocity = 0, .Low = -5000, .High = 0};
        EXPECT_GT(after(pulled, 0.2f).At, 0.5f);
        EXPECT_NEAR(after(pulled, 0.5f).At, 0, 0.05);

        const ScrollMotion arriving{.At = 0, .Velocity = 1000, .Low = -5000, .High = 0};
        EXPECT_NEAR(after(arriving, 0.05f).At, 18.4f, 0.1);
        EXPECT_EQ(after(arriving, 2).At, 0);
        // Thrown back from beyond the end, it glides on into the list.
        const ScrollMotion thrown{.At = 20, .Velocity = -2000, .Low = -5000, .High = 0};
        ScrollMotion atOnce = thrown;
        atOnce.CoastElastic(0.9f);
        EXPECT_NEAR(after(thrown, 0.9f).At, atOnce.At, 0.1);
        EXPECT_LT(atOnce.At, -300);
    }
}

TEST(ScrollMotion, APulledListLagsBehindTheFinger) {
    const ScrollMotion motion{.At = 0, .Velocity = 0, .Low = -1000, .High = 0};
    EXPECT_FLOAT_EQ(motion.Pulled(100, 400), 400 * (1 - 1 / (0.55f * 100 / 400 + 1)));
    EXPECT_FLOAT_EQ(motion.Pulled(-1100, 400), -1000 - motion.Pulled(100, 400));
    EXPECT_FLOAT_EQ(motion.Pulled(-500, 400), -500);
    EXPECT_NEAR(motion.Unpulled(motion.Pulled(333, 400), 400), 333, 0.01);
}

/// A list of 20 buttons, 100 units high each, in a window of 300 x 400 in the middle of the screen.
class ScrollTest : public testing::Test {
protected:
    ScrollTest() : List(Make()) {
        _app.Step();
        List.Changed.Add(List, [this] { ++Changes; });
    }
    ScrollView& Make(const std::string& scale = "1 1") {
        std::string text = "<Node name='root'><CanvasScaler/><Node name='window' scale='" + scale +
                           "'><Rect size='300 400'/><TouchArea/><ClipRect/><ScrollView content='content'/>"
                           "<Node name='content'><Rect anchors='0 1 1 1' pivot='0.5 1'/><Column/>"
                           "<SizeFitter height='preferred'/>";
        for (int i = 0; i < 20; ++i) {
            text += "<Node name='" + std::to_string(i) +
                    "'><Rect/><TouchArea/><Button/><LayoutElement preferred='300 100'/></Node>";
        }
        return *Instantiate(**ReadTemplate(text + "</Node></Node></Node>", "test")).Below<ScrollView>();
    }
    float At() const { return List.Content->Pos.Y; }

    TestApp _app;
    ScrollView& List;
    int Changes = 0;
};

TEST_F(ScrollTest, AFlungListRunsOn) {
    int clicks = 0;
    for (Button* button : List.GetNode().AllBelow<Button>()) button->OnClick.Add(*button, [&] { ++clicks; });
    EXPECT_EQ(List.Position(), (Vec2{0, 1}));

    _app.Drag({187, 300}, {187, 500}, 0.2);  // 1000 units a second, begun on a button
    EXPECT_EQ(clicks, 0);
    EXPECT_NEAR(List.Velocity().Y, 1000, 1);
    const float released = At();
    EXPECT_GT(released, 180);
    EXPECT_LE(released, 200);
    _app.Run(0.9);
    EXPECT_NEAR(List.Velocity().Y, 165, 1);
    _app.Run(4);
    EXPECT_NEAR(At() - released, 499, 1.5);
    EXPECT_EQ(List.Velocity(), Vec2{});
    const int changes = Changes;
    _app.Run(0.5);
    EXPECT_EQ(Changes, changes) << "told only when something moved";

    _app.Tap(Vec2{187, 406});
    EXPECT_EQ(clicks, 1);
    _app.Drag({187, 300}, {187, 500}, 0.2);
    _app.Tap(Vec2{187, 406});
    EXPECT_EQ(clicks, 1) << "a tap that stops a running list is no click";
    EXPECT_EQ(List.Velocity(), Vec2{});
}

TEST_F(ScrollTest, AFingerThatRestsBeforeItLetsGoFlingsNothing) {
    _app.Press({187, 300});
    for (int i = 1; i <= 10; ++i) _app.Move({187, 300.0f + 10 * static_cast<float>(i)});
    _app.Run(0.11);
    _app.Release({187, 400});
    EXPECT_EQ(List.Velocity(), Vec2{});
}

TEST_F(ScrollTest, ThumbsMayTakeTurns) {
    _app.Press({100, 300}, 1);
    for (const float way : {12, 40}) _app.Move({100, 300 + way}, 1);
    _app.Press({250, 250}, 2);
    _app.Move({250, 262}, 2);
    const float before = At();
    _app.Move({100, 350}, 1);
    _app.Release({100, 350}, 1);
    EXPECT_EQ(At(), before) << "the second one holds the list now";
    _app.Move({250, 312}, 2);
    EXPECT_NEAR(At(), before + 50, 0.1);
}

TEST_F(ScrollTest, PulledBeyondItsEndItComesBack) {
    _app.Press({187, 500});
    for (int i = 1; i <= 20; ++i) _app.Move({187, 500 - 10 * static_cast<float>(i)});
    const float shown = -At();
    EXPECT_NEAR(shown, 400 * (1 - 1 / (0.55f * 190 / 400 + 1)), 0.1) << "the first 10 units began the drag";
    EXPECT_GT(List.Position().Y, 1);
    _app.Run(0.2);
    EXPECT_NEAR(-At(), shown, 0.001) << "it stays at the finger";
    _app.Release({187, 300});
    EXPECT_NEAR(-At(), shown, 0.001);
    _app.Run(0.52);
    EXPECT_EQ(List.Position(), (Vec2{0, 1}));

    List.Elastic = false;
    _app.Drag({187, 500}, {187, 300});
    EXPECT_EQ(At(), 0);
}

TEST_F(ScrollTest, ATurnOfTheDeviceNeitherHurriesItNorLeavesItBeyondItsEnd) {
    List.Elastic = false;
    List.GetNode().Parent()->Add<Column>();
    List.GetNode().Add<LayoutElement>().Flexible = {0, 1};
    _app.Device().Turn();
    _app.Drag({400, 100}, {400, 200}, 0.1);
    const float before = At();
    _app.Step();
    const float way = At() - before;
    _app.Device().Turn();
    _app.Step();
    EXPECT_GT(way, 5);
    EXPECT_LT(At() - before, 2 * way);

    _app.Device().Turn();
    _app.Step();
    List.SetPosition({0, 0});
    _app.Device().Turn();
    _app.Step();
    EXPECT_EQ(List.GetNode().Get<Rect>()->Height(), 812);
    EXPECT_EQ(List.Position().Y, 0);
}

TEST_F(ScrollTest, HeldStillBeyondItsEndItDoesntFallAsleepThere) {
    _app.Press({187, 500});
    _app.Move({187, 480});
    _app.Move({187, 300});
    for (int i = 0; i < 10; ++i) {  // until the picture has settled
        _app.Time().Advance(1.0 / 60);
        Frames().Run(1.0 / 60, true);
    }
    _app.Release({187, 300});
    EXPECT_GT(List.Position().Y, 1);
    EXPECT_EQ(Frames().RestsFor(), 0);
}

TEST_F(ScrollTest, ADragEndsWhenItsWindowLosesInput) {
    _app.Press({187, 500});
    _app.Move({187, 400});
    _app.Move({187, 300});
    ASSERT_TRUE(List.IsDragged());
    List.GetNode().Add<TouchReceiver>().SetEnabled(false);
    _app.Run(0.6);
    EXPECT_FALSE(List.IsDragged());
    EXPECT_NEAR(At(), 0, 0.001);
}

TEST_F(ScrollTest, CodeMovesItAndOneChangeAFrameIsTold) {
    _app.Drag({187, 300}, {187, 500}, 0.2);
    Changes = 0;
    List.SetPosition({0, 0.5f});
    List.SetPosition({0, 0.25f});
    EXPECT_NEAR(List.Position().Y, 0.25, 1e-5);
    EXPECT_NEAR(At(), 1600 * 0.75, 0.01);
    _app.Run(0.5);
    EXPECT_EQ(Changes, 1);
    EXPECT_NEAR(At(), 1600 * 0.75, 0.01) << "setting ends coasting";

    _app.Wheel({187, 406}, 2);
    EXPECT_NEAR(At(), 1600 * 0.75 - 80, 0.01);

    List.SetEnabled(false);
    Changes = 0;
    _app.Drag({187, 300}, {187, 500}, 0.2);
    EXPECT_NEAR(At(), 1600 * 0.75 - 80, 0.01);
    EXPECT_EQ(Changes, 0);
}

TEST_F(ScrollTest, AListMayRunFartherAndFollowTheWheelLess) {
    List.DecelerationRate = 0.5f;
    List.ScrollSensitivity = 0.25f;
    _app.Drag({187, 300}, {187, 500}, 0.2);  // 1000 units a second
    _app.Run(1);
    EXPECT_NEAR(List.Velocity().Y, 500, 5);
    List.SetPosition({0, 0.5f});
    _app.Wheel({187, 406}, 2);
    EXPECT_NEAR(At(), 1600 * 0.5 - 20, 0.01);
}

TEST_F(ScrollTest, ContentThatFitsStaysWhereItRests) {
    for (int i = 3; i < 20; ++i) List.Content->GetNode().Find(std::to_string(i))->SetActive(false);
    _app.Run(1);
    List.SetPosition({1, 0});
    EXPECT_EQ(List.Position(), (Vec2{0, 1}));
    EXPECT_EQ(At(), 0);
    _app.Drag({187, 406}, {187, 506});
    EXPECT_GT(At(), 10);
    _app.Run(0.6);
    EXPECT_NEAR(At(), 0, 0.001);
}

TEST_F(ScrollTest, AMirroredWindowScrollsAndIsTappedWhereItIsSeen) {
    Destroy(List.GetNode());
    ScrollView& list = Make("-1 1");
    list.Horizontal = true;
    list.Content->Anchors = {{0, 0}, {0, 1}};
    list.Content->Pivot = {0, 0.5f};
    list.Content->SizeDelta = {900, 0};
    list.Content->Get<LayoutGroup>()->SetEnabled(false);
    list.Content->Get<LayoutFitter>()->SetEnabled(false);
    _app.Step();
    _app.Drag({187, 406}, {287, 406}, 0.5);  // to the right: towards the content's end
    list.StopMovement();
    EXPECT_NEAR(list.Content->Pos.X, -90, 4);
    EXPECT_GT(list.Position().X, 0.1f);
}

/// A row of two pages; on the first a list, and in it a row of its own.
class NestedScrollTest : public testing::Test {
protected:
    NestedScrollTest() {
        const auto scroll =
            [](const char* name, const char* size, const char* directions, std::string inner) {
                return "<Node name='" + std::string(name) +
                       "'><Rect anchors='0.5 1 0.5 1' pivot='0.5 1' size='" + size +
                       "'/><TouchArea/><ScrollView content='content' inertia='false' " + directions +
                       "/><Node name='content'><Rect anchors='0 1 0 1' pivot='0 1' size='900 2000'/>" +
                       inner + "</Node></Node>";
            };
        const std::string sideways = "horizontal='true' vertical='false'";
        const std::string text =
            "<Node name='root'><CanvasScaler/>" +
            scroll("pages",
                "300 400",
                sideways.c_str(),
                scroll("list", "300 400", "", scroll("row", "300 100", sideways.c_str(), ""))) +
            "</Node>";
        _root = Instantiate(**ReadTemplate(text, "test"));
        for (auto* rect : _root->AllBelow<Rect>()) {
            if (rect->GetNode().Name != "content" && rect->GetNode().Name != "pages") {
                rect->Anchors = {{0, 1}, {0, 1}};
                rect->Pivot = {0, 1};
            }
        }
        _app.Step();
    }
    /// How far each has gone: pages to the left, list up, row to the left.
    std::string Gone() const {
        std::string gone;
        for (auto* view : _root->AllBelow<ScrollView>()) {
            const Vec2 at = view->Content->Pos;
            gone += view->GetNode().Name + (at.X < -5 ? "<" : at.Y > 5 ? "^" : "-") + " ";
            view->Content->Pos = {};
        }
        return gone;
    }

    TestApp _app;
    Ref<Node> _root;
};

TEST_F(NestedScrollTest, ADragAcrossBelongsToTheListAround) {
    const Vec2 onRow{187, 780}, onList{187, 600};
    const struct {
        const char* Name;
        Vec2 From, Way;
        const char* Gone;
    } cases[] = {
        {"along the row", onRow, {-80, 20}, "pages- list- row< "},
        {"up, begun on the row", onRow, {-20, 80}, "pages- list^ row- "},
        {"sideways, begun on the list", onList, {-80, 20}, "pages< list- row- "},
        {"up on the list", onList, {-20, 80}, "pages- list^ row- "},
        {"down, where the list is at its top already", onList, {-80, -300}, "pages- list- row- "},
    };
    for (const auto& [name, from, way, gone] : cases) {
        _app.Drag(from, from + way);
        EXPECT_EQ(Gone(), gone) << name;
        _app.Run(0.6);
    }
    _root->Find("pages")->Get<ScrollView>()->SetEnabled(false);
    _app.Drag(onList, onList + Vec2{-80, 40});
    EXPECT_EQ(Gone(), "pages- list^ row- ") << "nobody else wants it";
}

TEST_F(NestedScrollTest, NoFingerHoldsThePagesThroughAListThatIsGone) {
    _app.Press({187, 600});
    _app.Move({167, 600});
    const ScrollView& pages = *_root->Find("pages")->Get<ScrollView>();
    EXPECT_TRUE(pages.IsDragged());
    _root->Find("pages/content/list")->SetActive(false);
    EXPECT_FALSE(pages.IsDragged());
}

TEST_F(NestedScrollTest, OfTwoFingersEachMovesWhatItHasPulled) {
    const Vec2 one{187, 600}, other{187, 500};
    _app.Press(one, 1);
    _app.Move(one - Vec2{12, 0}, 1);
    _app.Press(other, 2);
    _app.Move(other + Vec2{0, 12}, 2);
    _app.Move(one - Vec2{50, 0}, 1);
    _app.Move(other + Vec2{0, 50}, 2);
    _app.Release(one - Vec2{50, 0}, 1);
    _app.Release(other + Vec2{0, 50}, 2);
    for (auto* view : _root->AllBelow<ScrollView>()) EXPECT_FALSE(view->IsDragged()) << view->GetNode().Name;
    EXPECT_EQ(Gone(), "pages< list^ row- ");
}

TEST(Sliders, FollowTheFinger) {
    TestApp app;
    Node& root =
        Instantiate(**ReadTemplate("<Node name='root'><CanvasScaler/><Node name='bar'><Rect size='200 30'/>"
                                   "<TouchArea/><Slider value='0.5' fill='fill'/>"
                                   "<Node name='fill'><Rect anchors='0 0 1 1'/></Node></Node></Node>",
            "test"));
    Slider& slider = *root.Below<Slider>();
    EXPECT_EQ(RectOf(*root.Find("bar/fill")).Width(), 100);
    app.Tap(Vec2{187.5f + 50, 406});
    EXPECT_NEAR(slider.Value(), 0.75, 0.001);
    app.Drag({187, 406}, {10, 406});
    EXPECT_EQ(slider.Value(), 0);
    EXPECT_EQ(RectOf(*root.Find("bar/fill")).Width(), 0);
}

}  // namespace
}  // namespace engine
