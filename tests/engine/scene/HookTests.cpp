#include "engine/base/Log.h"
#include "engine/data/Types.h"
#include "engine/debug/TestApp.h"
#include "engine/run/Routine.h"
#include "engine/scene/Clone.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

std::string story;  // what the hooks did, in order

/// Writes its node's name and a letter for each hook: c created, e enabled, s start, f frame, l late,
/// p pause, d disabled, x end.
class Teller final : public Component {
public:
    void Fields(Visitor& visit) { VISIT(Doing); }
    void OnCreate() override {
        Tell('c');
        if (Doing == "throw") throw std::runtime_error("on purpose");
        if (Doing == "switch off") GetNode().SetActive(false);
        if (Doing == "destroy itself") Destroy(GetNode());
    }
    void OnEnable() override { Tell('e'); }
    void OnStart() override { Tell('s'); }
    void OnFrame(float) override {
        Tell('f');
        if (Doing == "destroy in frame") Destroy(GetNode());
        if (Doing == "end alone in frame") Destroy(*this);
        if (Doing == "copy in frame") {
            Doing.clear();
            Node& copy = Clone(GetNode());
            copy.Name = "k";
        }
    }
    void OnLate(float) override { Tell('l'); }
    void OnPause(bool) override {
        Tell('p');
        if (Doing == "destroy b in pause") Destroy(*Scenes().Find("b"));
    }
    void OnDisable() override { Tell('d'); }
    void OnDestroy() override { Tell('x'); }
    std::string Doing;

private:
    void Tell(char what) const { story += GetNode().Name + what + ' '; }
};

std::string TakeStory() {
    if (!story.empty()) story.pop_back();
    return std::exchange(story, {});
}

class HookTest : public testing::Test {
protected:
    HookTest() {
        Types().Add<Teller>();
        story.clear();
    }
    std::shared_ptr<const Template> Read(const char* text) {
        auto read = ReadTemplate(text, "test");
        if (!read) throw std::runtime_error(read.Fault());
        return *read;
    }
    TestApp _app;
};

TEST_F(HookTest, HooksRunInTheOrderOfTheFileAndBeforeInstantiateReturns) {
    const auto pair = Read("<Node name='a'><Teller/><Node name='b'><Teller/></Node></Node>");
    EXPECT_EQ(TakeStory(), "") << "a template is inert";
    Node& copy = Instantiate(*pair);
    EXPECT_EQ(TakeStory(), "ac bc ae be");
    _app.Step();
    EXPECT_EQ(TakeStory(), "as bs af bf al bl");
    copy.SetActive(false);
    copy.SetActive(true);
    EXPECT_EQ(TakeStory(), "ad bd ae be");
    Destroy(copy);
    EXPECT_EQ(TakeStory(), "ad bd ax bx");
    _app.Step();
    EXPECT_EQ(TakeStory(), "");
}

TEST_F(HookTest, AwkwardCases) {
    const struct {
        const char* Name;
        const char* Text;
        const char* Made;
        const char* Framed;
    } cases[] = {
        {"under an inactive parent",
            "<Node name='p' active='false'><Node name='a'><Teller/></Node></Node>",
            "",
            ""},
        {"disabled from the start", "<Node name='a'><Teller enabled='false'/></Node>", "ac", ""},
        {"switched off while created",
            "<Node name='a'><Teller doing='switch off'/><Node name='b'><Teller/></Node></Node>",
            "ac bc",
            ""},
        {"thrown while created",
            "<Node name='a'><Teller doing='throw'/><Node name='b'><Teller/></Node></Node>",
            "ac bc be",
            "bs bf bl"},
        {"destroyed while created",
            "<Node name='p'><Node name='a'><Teller doing='destroy itself'/></Node><Node "
            "name='b'><Teller/></Node></Node>",
            "ac ax bc be",
            "bs bf bl"},
        {"destroyed in its frame",
            "<Node name='p'><Node name='a'><Teller doing='destroy in frame'/></Node><Node "
            "name='b'><Teller/></Node></Node>",
            "ac bc ae be",
            "as bs af ad ax bf bl"},
        {"destroyed alone in its frame: the node stays, with its other component",
            "<Node name='a'><Teller doing='end alone in frame'/><Teller/></Node>",
            "ac ac ae ae",
            "as as af ad ax af al"},
        {"copied in its frame",
            "<Node name='a'><Teller doing='copy in frame'/></Node>",
            "ac ae",
            "as af ac ae al ks"},
    };
    Log().Silent = true;
    for (const auto& [name, text, made, framed] : cases) {
        SCOPED_TRACE(name);
        const auto original = Read(text);
        Ref<Node> copy = Instantiate(*original);
        EXPECT_EQ(TakeStory(), made);
        _app.Step();
        EXPECT_EQ(TakeStory(), framed);
        Scenes().Clear();
        _app.Step();
        story.clear();
    }
}

TEST_F(HookTest, ActivatingAParentLaterCreatesOnce) {
    Node& parent = Scenes().Top().Add("p");
    parent.SetActive(false);
    Node& child = parent.Add("a");
    child.Add<Teller>();
    EXPECT_EQ(TakeStory(), "");
    parent.SetActive(true);
    EXPECT_EQ(TakeStory(), "ac ae");
    Node& asleep = Scenes().Top().Add("q");
    asleep.SetActive(false);
    child.SetParent(&asleep);
    child.SetParent(nullptr);
    EXPECT_EQ(TakeStory(), "ad ae");
}

TEST_F(HookTest, ANodeDestroyedDuringAnEventIsNotCalled) {
    Instantiate(*Read("<Node name='a'><Teller doing='destroy b in pause'/></Node>"));
    Instantiate(*Read("<Node name='b'><Teller/></Node>"));
    _app.Step();
    story.clear();
    _app.Device().SetBackground(true);
    EXPECT_EQ(TakeStory(), "ap bd bx");
}

TEST_F(HookTest, WhatAnEndingNodeStillGetsEndsWithIt) {
    class Heir final : public Component {
    public:
        void OnFrame(float) override {}
    };
    class Parent final : public Component {
    public:
        void OnDisable() override { GetNode().Add("a").Add<Heir>(); }
        void OnDestroy() override { GetNode().Add("b").Add<Heir>(); }
    };
    Node& node = Scenes().Top().Add("parent");
    node.Add<Parent>();
    Destroy(node);
    node.Add("c").Add<Heir>();  // by whoever still has a plain reference
    EXPECT_TRUE(Hooks().Listeners(Hook::Frame).empty());
}

TEST_F(HookTest, RoutinesEndWithTheirNode) {
    Node& node = Scenes().Top().Add("a");
    Component& owner = node.Add<Teller>();
    int steps = 0;
    const auto count = [&steps]() -> Routine {
        while (true) {
            ++steps;
            co_await NextFrame();
        }
    };
    const RoutineHandle first = engine::Run(owner, count);
    EXPECT_EQ(steps, 1) << "the first step runs inside the call";
    _app.Step();
    _app.Step();
    EXPECT_EQ(steps, 3);
    node.SetActive(false);
    _app.Step();
    EXPECT_EQ(steps, 3);
    EXPECT_FALSE(first.Running());
    EXPECT_FALSE(engine::Run(owner, count).Running()) << "an inactive node starts none";
}

TEST_F(HookTest, RoutinesWaitByTheClock) {
    Component& owner = Scenes().Top().Add("a").Add<Teller>();
    std::string order;
    engine::Run(owner, [&]() -> Routine {
        co_await EndOfFrame();
        order += "e";
        co_await Seconds(0.5f);
        order += "s";
        bool isReady = false;
        const RoutineHandle other = engine::Run(owner, [&]() -> Routine {
            co_await NextFrame();
            co_await NextFrame();
            isReady = true;
        });
        co_await other;
        order += isReady ? "o" : "?";
        throw std::runtime_error("on purpose");
    });
    Log().Silent = true;
    int failures = 0;
    App::Current().Failed.Add(owner, [&](const std::string&, const std::string&) {
        ++failures;
        StopAll(owner);  // a part that hears of the fault may end the routine's owner
    });
    _app.Step();
    EXPECT_EQ(order, "e");
    _app.Run(0.45);
    EXPECT_EQ(order, "e");
    _app.Run(0.07);
    EXPECT_EQ(order, "es");
    _app.Run(0.1);
    EXPECT_EQ(order, "eso");
    EXPECT_EQ(failures, 1);
}

TEST_F(HookTest, FiftySceneChangesLeaveNothingBehind) {
    SetTemplateFinder([this](std::string_view, const AssetScope*) {
        return Read(
            "<Node name='a'><Teller/><Node name='b'><Teller doing='destroy in frame'/></Node></Node>");
    });
    Node& kept = Scenes().Top().Add("kept");
    KeepAcrossScenes(kept);
    for (int i = 0; i < 50; ++i) {
        bool isDone = false;
        Scenes().Load("test", [&] { isDone = true; });
        _app.Step();
        EXPECT_TRUE(isDone);
        EXPECT_EQ(Scenes().Top().Children().size(), 1u);
        EXPECT_EQ(Scenes().Find("a/b"), nullptr);
    }
    EXPECT_EQ(Scenes().Find("kept"), &kept);
}

}  // namespace
}  // namespace engine
