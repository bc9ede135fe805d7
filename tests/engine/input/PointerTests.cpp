#include "engine/data/Types.h"
#include "engine/debug/Player.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/input/Button.h"
#include "engine/input/HitTest.h"
#include "engine/input/Input.h"
#include "engine/input/TouchReceiver.h"
#include "engine/layout/Rect.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"

#include <gtest/gtest.h>

#include <utility>

namespace engine {
namespace {

std::string heard;  // what was told, in order

std::string TakeHeard() {
    if (!heard.empty()) heard.pop_back();
    return std::exchange(heard, {});
}

/// Writes its node's name and what it hears. It can end its node at one of the events.
class Ear final : public Component,
                  public PointerDown,
                  public PointerUp,
                  public PointerClick,
                  public PointerExit {
public:
    void Fields(Visitor& visit) { VISIT(_endsAt); }
    void OnPointerDown(PointerEvent&) override { Hear("down"); }
    void OnPointerUp(PointerEvent&) override { Hear("up"); }
    void OnPointerClick(PointerEvent&) override { Hear("click"); }
    void OnPointerExit(PointerEvent&) override { Hear("exit"); }

private:
    void Hear(const std::string& what) {
        heard += GetNode().Name + "." + what + " ";
        if (_endsAt == what) Destroy(GetNode());
    }
    std::string _endsAt;
};

class DragEar final : public Component, public PotentialDrag, public BeginDrag, public Drag, public EndDrag {
public:
    void OnPotentialDrag(PointerEvent&) override { heard += GetNode().Name + ".potential "; }
    void OnBeginDrag(PointerEvent& event) override {
        heard += GetNode().Name + ".begin ";
        Way = {};
        Begun = (event.Position - event.PressPosition).Length();
    }
    void OnDrag(PointerEvent& event) override { Way += event.Movement; }
    void OnEndDrag(PointerEvent&) override { heard += GetNode().Name + ".end "; }
    Vec2 Way;
    float Begun = 0;
};

/// Hears of a drag's begin but doesn't follow it, so it is left out.
class HalfEar final : public Component, public BeginDrag {
public:
    void OnBeginDrag(PointerEvent&) override { heard += "never "; }
};

class PointerTest : public testing::Test {
protected:
    PointerTest() {
        Types().Add<Ear, DragEar, HalfEar>();
        heard.clear();
    }
    /// The text's nodes, in a root that covers the screen of 375 x 812 units.
    Node& Make(const std::string& text) {
        auto read = ReadTemplate("<Node name='root'><CanvasScaler/>" + text + "</Node>", "test");
        if (!read) throw std::runtime_error(read.Fault());
        return Instantiate(**read);
    }
    TestApp _app;
};

TEST_F(PointerTest, TapsAndDragsAreToldApart) {
    const std::string tile = "<Node name='tile'><Rect size='100 100'/><TouchArea/><Ear/></Node>";
    const std::string list =
        "<Node name='list'><Rect size='300 300'/><TouchArea/><DragEar/><HalfEar/>" + tile + "</Node>";
    const std::string both = "<Node name='board'><Rect size='300 300'/><TouchArea/><Ear/><DragEar/></Node>";
    const Vec2 middle{187, 406};
    const struct {
        const char* Name;
        const std::string& Tree;
        Vec2 To;
        const char* Story;
    } cases[] = {
        {"a tap", tile, middle, "tile.down tile.up tile.click tile.exit"},
        {"pulled about, nobody takes drags",
            tile,
            middle + Vec2{30, 0},
            "tile.down tile.up tile.click tile.exit"},
        {"pulled away", tile, middle + Vec2{90, 0}, "tile.down tile.exit tile.up"},
        {"9 units are still a tap",
            list,
            middle + Vec2{9, 0},
            "tile.down list.potential tile.up tile.click tile.exit"},
        {"a list is scrolled by one of its tiles",
            list,
            middle + Vec2{0, 11},
            "tile.down list.potential tile.up tile.exit list.begin list.end"},
        {"what takes both has no click after a drag",
            both,
            middle + Vec2{0, 11},
            "board.down board.potential board.begin board.up board.end board.exit"},
    };
    for (const auto& [name, tree, to, expected] : cases) {
        SCOPED_TRACE(name);
        Node& root = Make(tree);
        _app.Drag(middle, to, 0.1);
        EXPECT_EQ(TakeHeard(), expected);
        Destroy(root);
    }
}

TEST_F(PointerTest, ADragBeginsTenUnitsFromThePress) {
    const DragEar& ear =
        *Make("<Node name='a'><Rect size='300 300'/><TouchArea/><DragEar/></Node>").Below<DragEar>();
    _app.Drag({100, 400}, {200, 400}, 0.5);  // 30 frames of 10 pixels
    EXPECT_NEAR(ear.Begun, 30, 0.1) << "on a phone of scale 3";
    EXPECT_NEAR(ear.Way.X, 280, 0.1) << "the movement that began it counts";
}

TEST_F(PointerTest, WhatIsSeenIsHit) {
    const std::string tiles = "<Node name='left'><Rect pos='-80 0' size='100 100'/><TouchArea/><Ear/></Node>"
                              "<Node name='right'><Rect pos='80 0' size='100 100'/><TouchArea/><Ear/></Node>";
    const std::string shade = "<Node name='shade'><Rect size='300 300'/><TouchArea/>";
    const struct {
        const char* Name;
        std::string Tree;
        const char* Hit;  // by a tap on the right half
    } cases[] = {
        {"as it lies", tiles, "right"},
        {"a mirrored window", "<Node name='window' scale='-1 1'><Rect/>" + tiles + "</Node>", "left"},
        {"covered", tiles + shade + "</Node>", ""},
        {"the cover lets touches through",
            tiles + shade + "<CanvasGroup blocksTouches='false'/></Node>",
            "right"},
        {"invisible and still hit",
            "<Node name='window'><Rect/><CanvasGroup alpha='0'/>" + tiles + "</Node>",
            "right"},
        {"presses switched off",
            "<Node name='window'><Rect/><CanvasGroup interactable='false'/>" + tiles + "</Node>",
            ""},
        {"the window takes no input",
            "<Node name='window'><Rect/><TouchReceiver enabled='false'/>" + tiles + "</Node>",
            ""},
        {"clipped away", "<Node name='window'><Rect size='60 200'/><ClipRect/>" + tiles + "</Node>", ""},
        {"a canvas with a higher order lies on top",
            "<Node name='window'><Rect/><Canvas order='5'/>" + tiles + "</Node>" + shade + "</Node>",
            "right"},
    };
    for (const auto& [name, tree, hit] : cases) {
        SCOPED_TRACE(name);
        Node& root = Make(tree);
        _app.Tap(Vec2{187 + 80, 406});
        const std::string told = TakeHeard();
        EXPECT_EQ(told.substr(0, told.find('.')), hit);
        Destroy(root);
    }
}

TEST_F(PointerTest, NodesMayEndInTheirOwnEvents) {
    const struct {
        const char* EndsAt;
        const char* Story;
    } cases[] = {{"down", "a.down"}, {"up", "a.down a.up"}, {"click", "a.down a.up a.click"}};
    for (const auto& [endsAt, expected] : cases) {
        SCOPED_TRACE(endsAt);
        Node& root = Make(std::string("<Node name='a'><Rect size='100 100'/><TouchArea/><Ear endsAt='") +
                          endsAt + "'/><Node name='text'><Rect size='50 50'/><TouchArea/></Node></Node>");
        _app.Tap(root);
        EXPECT_EQ(TakeHeard(), expected);
        EXPECT_TRUE(root.Children().empty());
        Destroy(root);
    }
}

TEST_F(PointerTest, APressEndsWithExitWhenItsNodeIsTakenAway) {
    const struct {
        const char* Name;
        std::function<void(Node&)> Do;
        const char* Story;
    } cases[] = {
        {"switched off", [](Node& window) { window.SetActive(false); }, "a.down"},
        {"cut off from input",
            [](Node& window) { window.Get<TouchReceiver>()->SetEnabled(false); },
            "a.down a.exit"},
        {"the game leaves the screen", [this](Node&) { _app.Device().SetBackground(true); }, "a.down a.exit"},
        {"the screen turns", [this](Node&) { _app.Device().Turn(); }, "a.down a.exit"},
    };
    for (const auto& [name, act, expected] : cases) {
        SCOPED_TRACE(name);
        Node& root = Make("<Node name='window'><Rect/><TouchReceiver/>"
                          "<Node name='a'><Rect size='100 100'/><TouchArea/><Ear/></Node></Node>");
        _app.Press({187, 406});
        act(*root.Find("window"));
        _app.Step();
        root.Find("window")->SetActive(true);
        root.Find("window")->Get<TouchReceiver>()->SetEnabled(true);
        _app.Release({187, 406});
        EXPECT_EQ(TakeHeard(), expected);
        Destroy(root);
    }
}

TEST_F(PointerTest, FingersCount) {
    Make("");
    _app.Press({100, 100}, 1);
    _app.Press({200, 100}, 2);
    _app.Move({210, 100}, 2);
    ASSERT_EQ(Input().Touches().size(), 2u);
    EXPECT_EQ(Input().Touches()[1].Movement, (Vec2{30, 0}));
    Input().MultiTouch = false;
    _app.Step();
    EXPECT_EQ(Input().Touches().size(), 1u);
    _app.Press({300, 100}, 3);
    EXPECT_EQ(Input().Touches().size(), 1u);
    EXPECT_FALSE(Input().AnyPressed());
    _app.Release({100, 100}, 1);
    EXPECT_TRUE(Input().Touches().empty());

    _app.Back();
    EXPECT_TRUE(Input().BackPressed());
    _app.Step();
    EXPECT_FALSE(Input().BackPressed());
}

/// Notes the states that it is asked to show; `!` is instant.
class StateButton final : public Button {
public:
    void OnState(ButtonState state, bool isInstant) override {
        Button::OnState(state, isInstant);
        heard += std::to_string(static_cast<int>(state)) + (isInstant ? "! " : " ");
    }
};

TEST_F(PointerTest, ButtonsShowTheirStates) {
    Types().Add<StateButton>();
    Node& root = Make("<Node name='a'><Rect size='100 100'/><TouchArea/><StateButton/></Node>");
    auto& button = *root.Below<StateButton>();
    int clicks = 0;
    button.OnClick.Add(button, [&] { ++clicks; });
    EXPECT_EQ(TakeHeard(), "0!");

    _app.Press({187, 406});
    _app.Run(0.2);
    EXPECT_EQ(button.Get<Graphic>()->Tint(), button.Colors.Pressed);
    _app.Release({187, 406});
    EXPECT_EQ(TakeHeard(), "2 0");
    EXPECT_EQ(clicks, 1);

    button.SetInteractable(false);
    _app.Tap(root);
    _app.Run(0.2);
    EXPECT_EQ(TakeHeard(), "4");
    EXPECT_EQ(button.Get<Graphic>()->Tint(), button.Colors.Disabled);
    EXPECT_EQ(clicks, 1);
}

TEST_F(PointerTest, TheSecondTapOfADoubleTapClicksNoOtherButton) {
    // The first tap closes the popup above the menu.
    Node& root = Make("<Node name='menu'><Rect size='100 100'/><TouchArea/><Button/></Node>"
                      "<Node name='popup'><Rect size='100 100'/><TouchArea/><Button/></Node>");
    for (Button* button : root.AllBelow<Button>()) {
        button->OnClick.Add(*button, [button] {
            heard += button->GetNode().Name + " ";
            if (button->GetNode().Name == "popup") button->GetNode().SetActive(false);
        });
    }
    _app.Tap(Vec2{187, 406});
    _app.Run(0.3);
    _app.Tap(Vec2{190, 403});
    EXPECT_EQ(TakeHeard(), "popup");
    _app.Tap(Vec2{220, 430});
    EXPECT_EQ(TakeHeard(), "menu") << "this one is meant for another place";
    _app.Tap(Vec2{220, 430});
    EXPECT_EQ(TakeHeard(), "menu") << "and this one for the same button";
}

}  // namespace
}  // namespace engine
