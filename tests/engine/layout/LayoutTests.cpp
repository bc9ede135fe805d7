#include "engine/base/Log.h"
#include "engine/data/Types.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Camera.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/LayoutPass.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"

#include <gtest/gtest.h>

#include <cmath>

namespace engine {
namespace {

/// A text of 400 letters, each 1 by 1, wrapped at the width it gets.
class Wrapped final : public Component, public LayoutSource {
public:
    LayoutWishes Wishes(Axis axis) override {
        if (axis == Axis::Horizontal) return {-1, 400, -1};
        return {-1, std::ceil(400 / Get<Rect>()->Width()), -1};
    }
};

/// Takes the other's height plus so much whenever its own size changes.
class Follower final : public Component {
public:
    void Fields(Visitor& visit) { VISIT(_leader, _more); }
    void OnResized() override {
        ++Calls;
        Get<Rect>()->SetHeight(_leader->Height() + _more);
    }
    int Calls = 0;

private:
    Ref<Rect> _leader;
    float _more = 0;
};

/// Is as wide as the other, whose width it learns before each layout.
class LateFollower final : public Component {
public:
    void Fields(Visitor& visit) { VISIT(_leader); }
    void OnLate(float) override { Get<Rect>()->SetWidth(_leader->Width()); }

private:
    Ref<Rect> _leader;
};

class LayoutTest : public testing::Test {
protected:
    LayoutTest() { Types().Add<Wrapped, Follower, LateFollower>(); }
    Node& Make(const std::string& text) {
        auto read = ReadTemplate(text, "test");
        if (!read) throw std::runtime_error(read.Fault());
        return Instantiate(**read);
    }
    /// The children's left edges and widths, or their distances from the top and heights, as "5+60 75+100".
    static std::string Placed(const Node& group, Axis axis) {
        std::string all;
        const Box outer = RectOf(group).Box();
        for (const auto& child : group.Children()) {
            const Box box = RectOf(*child).Box();
            const Vec2 at = child->Position();
            const bool isAcross = axis == Axis::Horizontal;
            const float start =
                isAcross ? at.X + box.X - outer.X : outer.Y + outer.Height - (at.Y + box.Y + box.Height);
            char text[64];
            std::snprintf(text,
                sizeof text,
                "%s%.4g+%.4g",
                all.empty() ? "" : " ",
                static_cast<double>(start),
                static_cast<double>(isAcross ? box.Width : box.Height));
            all += text;
        }
        return all;
    }
    TestApp _app;
};

TEST_F(LayoutTest, GroupsPlaceTheirChildren) {
    const std::string three =
        "<Node name='a'><Rect size='30 10'/><LayoutElement min='20 0' preferred='60 20'/></Node>"
        "<Node name='b'><Rect size='30 10'/><LayoutElement min='40 0' preferred='80 30' flexible='1 "
        "-1'/></Node>"
        "<Node name='c'><Rect size='30 10'/><LayoutElement min='0 0' preferred='100 90' flexible='3 "
        "1'/></Node>";
    const std::string five =
        "<Node name='a'/><Node name='b'/><Node name='c'/><Node name='d'/><Node name='e'/>";
    const auto cells = [&] {
        std::string text = five;
        for (std::size_t at; (at = text.find("'/>")) != text.npos;) text.replace(at, 3, "'><Rect/></Node>");
        return text;
    }();
    const struct {
        const char* Name;
        const char* Size;
        const char* Group;
        const std::string& Children;
        const char* Across;
        const char* Down;
    } cases[] = {
        {"room to spare goes to the flexible",
            "350 60",
            "<Row padding='5 5 0 0' spacing='10'/>",
            three,
            "5+60 75+100 185+160",
            "0+20 0+30 0+60"},
        {"too little: all shrink towards their minimum",
            "150 60",
            "<Row padding='5 5 0 0' spacing='10'/>",
            three,
            "5+33.33 48.33+53.33 111.7+33.33",
            "0+20 0+30 0+60"},
        {"below the minimum they run over",
            "80 60",
            "<Row padding='5 5 0 0' spacing='10'/>",
            three,
            "5+20 35+40 85+0",
            "0+20 0+30 0+60"},
        {"expanded ones share evenly, centred across",
            "330 100",
            "<Row expandWidth='true' align='0 0.5'/>",
            three,
            "0+78 78+98 176+154",
            "40+20 35+30 0+100"},
        {"only placed, as a block at the right",
            "150 60",
            "<Row spacing='10' controlWidth='false' controlHeight='false' align='1 1'/>",
            three,
            "40+30 80+30 120+30",
            "50+10 50+10 50+10"},
        {"only placed, each in the middle of its slot",
            "150 60",
            "<Row controlWidth='false' controlHeight='false' expandWidth='true' align='0.5 0'/>",
            three,
            "10+30 60+30 110+30",
            "0+10 0+10 0+10"},
        {"a column counts from the top",
            "50 200",
            "<Column padding='1 2 3 4' spacing='5'/>",
            three,
            "1+47 1+47 1+47",
            "3+20 28+30 63+133"},
        {"as many columns as fit",
            "110 100",
            "<Grid padding='6 4 3 0' cell='30 20' spacing='5 2'/>",
            cells,
            "6+30 41+30 76+30 6+30 41+30",
            "3+20 3+20 3+20 25+20 25+20"},
        {"two columns in the middle, from the bottom right",
            "100 100",
            "<Grid cell='30 20' constraint='columns' count='2' align='0.5 0' corner='bottomRight'/>",
            cells,
            "50+30 20+30 50+30 20+30 50+30",
            "40+20 40+20 20+20 20+20 0+20"},
        {"more rows than anybody has",
            "100 100",
            "<Grid cell='30 20' constraint='rows' count='2147483647'/>",
            cells,
            "0+30 0+30 0+30 0+30 0+30",
            "0+20 20+20 40+20 60+20 80+20"},
        {"two rows, filled downwards",
            "100 100",
            "<Grid cell='30 20' constraint='rows' count='2' axis='vertical'/>",
            cells,
            "0+30 0+30 30+30 30+30 60+30",
            "0+20 20+20 0+20 20+20 0+20"},
    };
    for (const auto& [name, size, group, children, across, down] : cases) {
        SCOPED_TRACE(name);
        Node& node = Make(
            std::string("<Node name='group'><Rect size='") + size + "'/>" + group + children + "</Node>");
        _app.Step();
        EXPECT_EQ(Placed(node, Axis::Horizontal), across);
        EXPECT_EQ(Placed(node, Axis::Vertical), down);
        Destroy(node);
    }
}

TEST_F(LayoutTest, APopupGrowsWithItsWrappedText) {
    Node& popup = Make("<Node name='popup'><Rect size='100 0'/><Column padding='10 10 5 5' spacing='3'/>"
                       "<SizeFitter height='preferred'/>"
                       "<Node name='text'><Rect/><Wrapped/></Node>"
                       "<Node name='hidden' active='false'><Rect/><LayoutElement min='0 500'/></Node>"
                       "<Node name='badge'><Rect pos='7 0'/><LayoutElement ignore='true' min='0 500'/></Node>"
                       "<Node name='buttons'><Rect/><Row/>"
                       "<Node name='yes'><Rect/><LayoutElement preferred='30 40' flexible='1 -1'/></Node>"
                       "<Node name='no'><Rect/><LayoutElement preferred='30 20' flexible='1 -1'/></Node>"
                       "</Node></Node>");
    LayOutNow(RectOf(*popup.Find("buttons/yes")));
    EXPECT_EQ(RectOf(*popup.Find("text")).Size(), (Vec2{80, 5}));
    EXPECT_EQ(RectOf(popup).Height(), 5 + 5 + 3 + 40 + 5);
    EXPECT_EQ(WishesOf(RectOf(popup), Axis::Vertical).Preferred, RectOf(popup).Height());
    EXPECT_EQ(RectOf(*popup.Find("buttons/no")).Size(), (Vec2{40, 20}));
    EXPECT_EQ(RectOf(*popup.Find("badge")).Pos, (Vec2{7, 0}));

    RectOf(popup).SetWidth(60);
    popup.Find("hidden")->SetActive(true);
    _app.Step();
    EXPECT_EQ(RectOf(popup).Height(), 5 + 10 + 3 + 500 + 3 + 40 + 5);

    popup.Get<LayoutGroup>()->SetEnabled(false);
    popup.Find("hidden")->SetActive(false);
    _app.Step();
    EXPECT_EQ(RectOf(*popup.Find("buttons")).Pos.Y, -(5 + 10 + 3 + 500 + 3 + 20)) << "left where it was";
}

TEST_F(LayoutTest, ResizesSettleInOneFrame) {
    Node& column = Make("<Node name='column'><Rect size='50 300'/><Column controlHeight='false'/>"
                        "<Node name='a'><Rect size='10 20'/></Node>"
                        "<Node name='b'><Rect size='10 10'/><Follower leader='a' more='5'/></Node>"
                        "<Node name='c'><Rect size='10 10'/><Follower leader='b' more='5'/></Node></Node>");
    _app.Step();
    EXPECT_EQ(Placed(column, Axis::Vertical), "0+20 20+25 45+30");
    const int calls = column.Find("c")->Get<Follower>()->Calls;
    _app.Run(0.1);
    EXPECT_EQ(column.Find("c")->Get<Follower>()->Calls, calls) << "told only when something changed";
}

TEST_F(LayoutTest, TheFirstPictureAfterATurnIsRight) {
    Node& root = Make("<Node name='root'><CanvasScaler/><Node name='row'><Rect anchors='0 0 1 1'/><Row/>"
                      "<Node name='cell'><Rect/><LayoutElement flexible='1 1'/></Node></Node>"
                      "<Node name='late'><Rect/><LateFollower leader='cell'/></Node></Node>");
    _app.Run(0.1);
    _app.Device().Turn();
    _app.Step();
    EXPECT_EQ(RectOf(*root.Find("late")).Width(), 812);
}

TEST_F(LayoutTest, SizesThatChaseEachOtherAreNamed) {
    std::string errors;
    Log().Silent = true;
    Log().Message.Add(
        App::Current(), [&](LogKind, const std::string& text, const std::string&) { errors += text; });
    Make("<Node name='pair'><Rect/><Node name='a'><Rect/><Follower leader='b' more='1'/></Node>"
         "<Node name='b'><Rect/><Follower leader='a' more='1'/></Node></Node>");
    _app.Run(0.1);
    EXPECT_EQ(errors, "sizes keep changing each other: pair/a, pair/b");
}

TEST_F(LayoutTest, AnotherPivotMovesNothing) {
    Node& all = Make(R"(<Node><Rect size="300 200"/><Node name="card"><Rect/></Node></Node>)");
    Node& node = *all.Find("card");
    Rect& rect = RectOf(node);
    for (const Anchors& anchors : {Anchors(), Anchors{{0, 0}, {1, 1}}}) {
        rect.Anchors = anchors;
        rect.SizeDelta = {100, 50};
        node.Scale = {2, -0.5f};
        node.Rotation = 30;
        const auto before = rect.WorldCorners();
        rect.SetPivot({0, 1});
        EXPECT_EQ(rect.Pivot, (Vec2{0, 1}));
        for (int i = 0; i < 4; ++i) EXPECT_NEAR((rect.WorldCorners()[i] - before[i]).Length(), 0, 1e-3f);
    }
}

TEST_F(LayoutTest, AspectsHold) {
    const struct {
        const char* Rule;
        Vec2 Size;
    } cases[] = {
        {"widthRules", {30, 15}}, {"heightRules", {80, 40}}, {"fitInside", {100, 50}}, {"cover", {160, 80}}};
    for (const auto& [rule, size] : cases) {
        SCOPED_TRACE(rule);
        Node& outer = Make(std::string("<Node name='outer'><Rect size='100 80'/><Node name='inner'>"
                                       "<Rect size='30 40' pivot='0 1'/><AspectFitter aspect='2' rule='") +
                           rule + "'/></Node></Node>");
        _app.Step();
        const Rect& inner = RectOf(*outer.Find("inner"));
        EXPECT_EQ(inner.Size(), size);
        if (size.X >= 100) {
            EXPECT_EQ(inner.GetNode().Position() + inner.Box().Center(), Vec2{});
        }
        Destroy(outer);
    }
}

TEST_F(LayoutTest, TheRootCoversTheScreenInUnits) {
    Node& root =
        Make("<Node name='root'><CanvasScaler/><Node name='full'><Rect anchors='0 0 1 1'/></Node></Node>");
    const Rect& full = RectOf(*root.Find("full"));
    EXPECT_EQ(full.Size(), (Vec2{375, 812}));
    EXPECT_FLOAT_EQ(full.WorldCorners()[2].Y, 5);
    _app.Device().Turn();
    EXPECT_EQ(full.Size(), (Vec2{812, 375}));
    EXPECT_NEAR(WorldToScreen(full.WorldCorners()[2]).X, 2436, 0.01);
}

TEST_F(LayoutTest, AnEdgeIsMeasuredAndMovedWithinItsParent) {
    Node& screen =
        Make("<Node><Rect size='400 300'/><Node name='a'><Rect/></Node><Node name='bare'/></Node>");
    Rect& rect = RectOf(*screen.Find("a"));
    const Anchors all[] = {{{0, 0}, {0, 0}}, {{0.25f, 0.5f}, {0.75f, 1}}, {{1, 0}, {1, 1}}};
    for (const Anchors& anchors : all) {
        rect.Anchors = anchors;
        rect.Pivot = {0.2f, 0.9f};
        rect.Pos = {7, -3};
        rect.SetSize({100, 40});
        rect.SetInsetFromParentEdgeWithCurrentAnchors(Edge::Right, 30);
        rect.SetInsetFromParentEdgeWithCurrentAnchors(Edge::Top, 20);
        const struct {
            Edge Own, Parent;
            float Inset;
        } cases[] = {{Edge::Right, Edge::Right, 30},
            {Edge::Left, Edge::Right, 130},
            {Edge::Left, Edge::Left, 270},
            {Edge::Right, Edge::Left, 370},
            {Edge::Top, Edge::Top, 20},
            {Edge::Bottom, Edge::Top, 60},
            {Edge::Top, Edge::Bottom, 280}};
        for (const auto& [own, parent, inset] : cases) {
            EXPECT_NEAR(rect.GetInsetFromParentEdge(own, parent), inset, 1e-3)
                << NameOf(own) << " from " << NameOf(parent);
        }
        rect.SetInsetFromParentEdgeWithCurrentAnchors(Edge::Left, 5);
        rect.SetInsetFromParentEdgeWithCurrentAnchors(Edge::Bottom, 6);
        EXPECT_NEAR(rect.GetInsetFromParentEdge(Edge::Left, Edge::Left), 5, 1e-3);
        EXPECT_NEAR(rect.GetInsetFromParentEdge(Edge::Top, Edge::Bottom), 46, 1e-3);
        EXPECT_EQ(rect.Anchors, anchors);
    }
    EXPECT_THROW((void)rect.GetInsetFromParentEdge(Edge::Left, Edge::Top), std::invalid_argument);
    const Rect& lost = screen.Find("bare")->Add("lost").Add<Rect>();
    EXPECT_THROW((void)lost.GetInsetFromParentEdge(Edge::Left, Edge::Left), std::logic_error);
}

}  // namespace
}  // namespace engine
