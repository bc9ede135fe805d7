#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/data/Types.h"
#include "engine/debug/Screenshot.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Image.h"
#include "engine/input/Button.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/RowColumn.h"
#include "engine/plugins/Bridge.h"
#include "engine/run/Posted.h"
#include "engine/run/Routine.h"
#include "engine/run/Tasks.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

std::string place;                        // the callback that goes wrong
std::function<void(Node& node)> misdeed;  // what it does then
int reached = 0;

void GoWrong(const char* where, Node& node) {
    if (place != where) return;
    ++reached;
    misdeed(node);
}

/// Goes wrong in one of its callbacks.
class Culprit final : public MeshEffect, public LayoutSource, public PointerDown, public PointerClick {
public:
    void OnCreate() override { GoWrong("OnCreate", GetNode()); }
    void OnEnable() override { GoWrong("OnEnable", GetNode()); }
    void OnDisable() override { GoWrong("OnDisable", GetNode()); }
    void OnStart() override { GoWrong("OnStart", GetNode()); }
    void OnFrame(float) override { GoWrong("OnFrame", GetNode()); }
    void OnLate(float) override { GoWrong("OnLate", GetNode()); }
    void OnResized() override { GoWrong("OnResized", GetNode()); }
    void OnFocus(bool) override { GoWrong("OnFocus", GetNode()); }
    void OnPause(bool) override { GoWrong("OnPause", GetNode()); }
    void OnDestroy() override { GoWrong("OnDestroy", GetNode()); }
    void OnPointerDown(PointerEvent&) override { GoWrong("pointer down", GetNode()); }
    void OnPointerClick(PointerEvent&) override { GoWrong("pointer click", GetNode()); }
    LayoutWishes Wishes(Axis) override { return GoWrong("wishes", GetNode()), LayoutWishes{50, 50, 0}; }
    void Modify(MeshBuilder&) override { GoWrong("mesh effect", GetNode()); }
};

/// Counts the frames that it sees.
class Witness final : public Component {
public:
    void OnFrame(float) override { ++Frames; }
    int Frames = 0;
};

/// Callbacks that aren't a component's own.
struct Arranged {
    const char* Name;
    void (*Arrange)(Node& node);
};
constexpr Arranged Arranged[] = {
    {"event handler", [](Node& n) { n.Get<Button>()->OnClick.Add(n, [&n] { GoWrong(place.c_str(), n); }); }},
    {"posted call", [](Node& n) { Post(Guard(n, [&n] { GoWrong("posted call", n); })); }},
    {"task", [](Node&) { Tasks().Run([] { ++reached, throw std::runtime_error("on purpose"); }); }},
    {"task's answer",
        [](Node& n) { Tasks().Run([] { return 1; }).Then(n, [&n](int) { GoWrong("task's answer", n); }); }},
    {"routine",
        [](Node& n) {
            engine::Run(n, [&n]() -> Routine {
                co_await NextFrame();
                GoWrong("routine", n);
            });
        }},
    {"routine's condition",
        [](Node& n) {
            engine::Run(n, [&n]() -> Routine {
                co_await Until([&n, known = 7] {
                    GoWrong("routine's condition", n);
                    return known != 7;  // the function must outlive what it did
                });
            });
        }},
    {"end of frame",
        [](Node& n) {
            engine::Run(n, [&n]() -> Routine {
                co_await EndOfFrame();
                GoWrong("end of frame", n);
            });
        }},
    {"tween's value", [](Node& n) { Value(n, 0.f, 1.f, 1.f, [&n](float) { GoWrong("tween's value", n); }); }},
    {"tween's end", [](Node& n) { ScaleX(n, 1, 0.01f).OnComplete([&n] { GoWrong("tween's end", n); }); }},
    {"sequence's call", [](Node& n) { Sequence(n).Call([&n] { GoWrong("sequence's call", n); }).Wait(1); }},
    {"plugin's message",
        [](Node& n) {
            auto hear = Guard(n, [&n] { GoWrong("plugin's message", n); });
            Bridge().Send(std::make_shared<const std::function<void(const std::string&, const std::string&)>>(
                              [hear](const std::string&, const std::string&) mutable { hear(); }),
                "",
                "");
        }},
};

/// A screen with a green square and a witness around a node that goes wrong. Returns what stopped working.
std::string WhatStops(const char* where, void (*arrange)(Node& node)) {
    TestApp app({.Device = "narrow"});
    Log().Silent = true;
    place = where;
    reached = 0;
    Node& root = Scenes().Top().Add("root");
    root.Add<CanvasScaler>();
    Node& group = root.Add("group");
    group.Add<Row>();
    const Ref<Node> node = group.Add("culprit");
    node->Add<Image>().Color = Color::Clear();
    node->Add<Button>();
    node->Add<LayoutElement>().Preferred = {50, 50};
    if (arrange) {
        arrange(*node);
    } else {
        node->Add<Culprit>();
    }
    Node& square = group.Add("square");
    square.Add<Image>().Color = {0, 1, 0, 1};
    square.Add<LayoutElement>().Preferred = {320, 568};
    RectOf(group).Fill();
    Witness& witness = square.Add<Witness>();

    app.Run(0.1);
    Tasks().Wait();
    if (node) app.Tap(*node);
    app.Background(1);
    app.Run(0.1);
    const Pixels picture = TakeScreenshot();
    if (node) Destroy(*node);
    app.Run(0.1);

    if (reached == 0) return "the callback didn't run";
    if (witness.Frames < 18) return "the frames";
    if (picture.At(picture.Width - 10, picture.Height / 2) != 0xFF00FF00) return "the picture";
    return "nothing";
}

constexpr const char* Own[] = {"OnCreate",
    "OnEnable",
    "OnDisable",
    "OnStart",
    "OnFrame",
    "OnLate",
    "OnResized",
    "OnFocus",
    "OnPause",
    "OnDestroy",
    "pointer down",
    "pointer click",
    "wishes",
    "mesh effect"};

TEST(Faults, InAnyCallbackDontStopTheGame) {
    misdeed = [](Node&) { throw std::runtime_error("on purpose"); };
    for (const char* name : Own) EXPECT_EQ(WhatStops(name, nullptr), "nothing") << name;
    for (const auto& [name, arrange] : Arranged) EXPECT_EQ(WhatStops(name, arrange), "nothing") << name;
}

TEST(Faults, ANodeMayEndInAnyOfItsCallbacks) {
    misdeed = [](Node& node) { Destroy(node); };
    for (const char* name : Own) {
        // Those two only answer a question.
        if (std::string_view(name) == "wishes" || std::string_view(name) == "mesh effect") continue;
        EXPECT_EQ(WhatStops(name, nullptr), "nothing") << name;
    }
    for (const auto& [name, arrange] : Arranged) EXPECT_EQ(WhatStops(name, arrange), "nothing") << name;
}

TEST(Faults, ASceneMayBeLeftFromAnyCallback) {
    misdeed = [](Node& node) {
        Scenes().Load("none");  // a scene that doesn't exist leaves this one as it is
        node.SetActive(false);
    };
    for (const char* name : Own) {
        if (std::string_view(name) == "wishes" || std::string_view(name) == "mesh effect") continue;
        EXPECT_EQ(WhatStops(name, nullptr), "nothing") << name;
    }
}

TEST(Faults, RunningOutOfMemoryAlwaysEndsTheGame) {
    const auto carryOn = [] {
        const TestApp app;
        try {
            ::operator delete(::operator new (std::size_t{1} << 50));
        } catch (const std::exception&) {
        }
    };
    EXPECT_DEATH(carryOn(), "memory|allocation");
}

}  // namespace
}  // namespace engine
