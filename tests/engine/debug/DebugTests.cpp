#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/data/Types.h"
#include "engine/debug/Dump.h"
#include "engine/debug/Script.h"
#include "engine/debug/TestApp.h"
#include "engine/debug/TextFaults.h"
#include "engine/input/Button.h"
#include "engine/input/Input.h"
#include "engine/plugins/Bridge.h"
#include "engine/plugins/Plugin.h"
#include "engine/run/Frame.h"
#include "engine/run/Routine.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/tween/Targets.h"

#include <SDL_keycode.h>
#include <gtest/gtest.h>

namespace engine {
namespace {

/// Says how often its button was clicked; a click opens the popup a second later.
class Counter final : public Component {
public:
    void Fields(Visitor& visit) { VISIT(_text, _popup); }
    void OnCreate() override { Get<Button>()->OnClick.Add(*this, &Counter::Count); }
    void OnFrame(float) override {
        if (Input().BackPressed() && _popup) Destroy(*_popup);
    }

private:
    void Count() {
        _text = std::to_string(++_clicks) + " clicks";
        engine::Run(*this, [this]() -> Routine {
            co_await Seconds(1);
            _popup->SetActive(true);
        });
    }
    int _clicks = 0;
    std::string _text = "none";
    Ref<Node> _popup;
};

class ScriptTest : public testing::Test {
protected:
    ScriptTest() {
        Types().Add<Counter>();
        const auto menu = ReadTemplate(R"(
            <Node name="menu"><CanvasScaler/>
              <Node name="play"><Rect size="100 50"/><TouchArea/><Button/><Counter popup="popup"/></Node>
              <Node name="popup" active="false"><Rect size="300 300"/><TouchArea/></Node>
            </Node>)",
            "menu");
        Instantiate(**menu);
    }
    std::string Fault(std::string_view script) {
        const auto played = Scripts().Play(script, "test");
        return played ? "" : played.Fault();
    }
    TestApp _app;
};

TEST_F(ScriptTest, PlaysAsAPlayerDoes) {
    const double start = Clock().Time;
    EXPECT_EQ(Fault("# the way to the popup and back\n"
                    "expect @menu/play \"none\"\n"
                    "tap @menu/play\n"
                    "tap 187 406   # again, by its place\n"
                    "expect @play \"2 clicks\"\n"
                    "\n"
                    "gone @popup\n"
                    "wait @popup\n"
                    "turn\n"
                    "background 30\n"
                    "back\n"
                    "gone @popup\n"
                    "wait 1.5\n"),
        "");
    EXPECT_NEAR(Clock().Time - start, 2.6, 0.1);
    EXPECT_NEAR(_app.Time().Seconds - 1000, 32.6, 0.1);
    EXPECT_GT(_app.Device().Size().X, _app.Device().Size().Y);
}

TEST_F(ScriptTest, OneOfSeveralEqualNodesIsReachedByItsNumberOrItsText) {
    const auto tabs = ReadTemplate(R"(
            <Node name="tabs"><Rect anchors="0 0 1 1" size="0 0"/>
              <Node name="tab"><Rect size="90 40" pos="-90 200"/><TouchArea/><Button/><Counter popup="."/></Node>
              <Node name="tab"><Rect size="90 40" pos="90 200"/><TouchArea/><Button/><Counter popup="."/></Node>
            </Node>)",
        "tabs");
    Instantiate(**tabs);
    EXPECT_EQ(Fault("tap @tab#2\nexpect @tab \"none\"\nexpect @tab#2 \"1 clicks\"\n"
                    "tap @tab \"none\"\nexpect @tab#1 \"1 clicks\"\n"
                    "tap @tab#2\ntap @tabs \"2 clicks\"\nexpect @tab#2 \"3 clicks\""),
        "");
    EXPECT_EQ(
        Fault("tap @tab \"two\""), "test:1: tap @tab \"two\": there is only \"1 clicks\", \"3 clicks\"");
    EXPECT_EQ(Fault("tap @tab#3"), "test:1: tap @tab#3: no such node is shown; there are @menu/play");
}

TEST_F(ScriptTest, WhatLiesUnderAnotherWindowIsNotNamedForTaps) {
    const auto cover = ReadTemplate(
        R"(<Node name="cover"><Rect anchors="0 0 1 1" size="0 0"/><TouchArea/></Node>)", "cover");
    Instantiate(**cover);
    EXPECT_EQ(Fault("tap @gone"), "test:1: tap @gone: no such node is shown");
}

TEST_F(ScriptTest, NoButtonMayTakeTapsFromWhatIsSeenOfAnotherOne) {
    const auto pair = ReadTemplate(R"(
            <Node name="pair"><CanvasScaler/>
              <Node name="upper"><Rect size="100 50" pos="0 300"/><Image/><Button/></Node>
              <Node name="lower"><Rect size="100 50" pos="0 245"/><Image/><Button/>
                <Node name="touch"><Rect size="100 60"/><TouchArea/></Node>
              </Node>
            </Node>)",
        "pair");
    Instantiate(**pair);
    EXPECT_EQ(Fault("tap @play"), "") << "it reaches up to it";
    RectOf(*FindShown("touch")).SetHeight(80);
    Tween way = MoveX(RectOf(*FindShown("upper")), 20, 1);
    EXPECT_EQ(Fault("tap @play"), "") << "it only passes";
    Kill(way);
    EXPECT_EQ(Fault("tap @play"), "test:1: tap @play: pair/upper loses taps to pair/lower");
}

TEST_F(ScriptTest, TheRimOfASwitchMayBeAllThatAListShowsOfIt) {
    const auto list = ReadTemplate(R"(
            <Node name="list"><CanvasScaler/>
              <Node name="view"><Rect size="200 100" pos="0 200"/><ClipRect/>
                <Node name="row"><Rect size="200 60" pos="0 70"/><Image/><Button/></Node>
                <Node name="switch"><Rect size="60 30" pos="0 70"/><Image/><Button/>
                  <Node name="touch"><Rect size="60 50"/><TouchArea/></Node>
                </Node>
              </Node>
            </Node>)",
        "list");
    Instantiate(**list);
    EXPECT_EQ(Fault("tap @play"), "");
}

TEST_F(ScriptTest, DaysGoByAtOnce) {
    EXPECT_EQ(Fault("background 3d"), "");
    EXPECT_NEAR(_app.Time().Seconds - 1000, 3 * 24 * 3600, 1);
    EXPECT_EQ(Fault("background long"), "test:1: background long: 'long' is no time; 3d, 5h, 20m and 90 are");
}

TEST_F(ScriptTest, FaultsNameTheLine) {
    const struct {
        const char* Script;
        const char* Fault;
    } cases[] = {
        {"wait 0.1\n\ntap @menu/pay", "test:3: tap @menu/pay: no such node is shown; there are @menu/play"},
        {"expect @play \"1 clicks\"", "test:1: expect @play \"1 clicks\": it says \"none\""},
        {"gone @menu", "test:1: gone @menu: it is still shown"},
        {"jump", "test:1: jump: there is no such verb; `help` lists them"},
        {"drag 1 2 3", "test:1: drag 1 2 3: it is written: drag X Y X Y [SECONDS]"},
        {"tap 1 two", "test:1: tap 1 two: 'two' is no number"},
        {"tap 5000 1", "test:1: tap 5000 1: that isn't on the screen"},
        {"type \"a", "test:1: type \"a: a quote isn't closed"},
        {"tap @play\nwait @popup\ntap @play", "test:3: tap @play: it is covered by menu/popup"},
    };
    for (const auto& [script, fault] : cases) EXPECT_EQ(Fault(script), fault);
}

/// Answers with the hour that its file says.
class ClockStandIn final : public Plugin {
public:
    ClockStandIn() {
        Method("GetHour", [this] { return static_cast<int>(Answers()["hour"].Whole()); });
    }
};

TEST_F(ScriptTest, FilesExchangeThePluginsAnswers) {
    Bridge().Add("com.example.Clock", std::make_unique<ClockStandIn>());
    int hour = 0;
    Scripts().Add("ask", "CLASS", "", [&](const ScriptBook::Call& call) -> Result<void> {
        hour = Bridge().Open(call.Words[0]).Call<int>("GetHour");
        return {};
    });
    const Path folder = _app.Data();
    ASSERT_TRUE(Files().Write(folder / "late.json", R"({"hour": 23})"));
    ASSERT_TRUE(
        Files().Write(folder / "late.txt", "answers com.example.Clock late.json\nask com.example.Clock"));
    EXPECT_TRUE(Scripts().PlayFile(folder / "late.txt"));
    EXPECT_EQ(hour, 23);
}

TEST_F(ScriptTest, ADumpShowsWhatIsThere) {
    _app.Tap("menu/play");
    Reports().Add("broken", []() -> std::string { throw std::runtime_error("on purpose"); });
    Log().Silent = true;
    const std::string dump = Dump();
    for (const char* part : {
             "  menu  375 812 at 187.5 406\n",
             "    play #1  100 50 at 187.5 406\n",
             "      - Counter text=\"1 clicks\" popup=\"@menu/popup\"\n",
             "    popup (off)  300 300",
             "== routines\nCounter waits for seconds\n",
             "== broken\nfailed; see the log\n",
         }) {
        EXPECT_NE(dump.find(part), dump.npos) << part << "\nisn't in\n" << dump;
    }
}

TEST(Start, AnEmptyScreenExplainsItself) {
    TestApp app;
    Log().Silent = true;
    std::string log;
    Log().Message.Add(
        App::Current(), [&](LogKind, const std::string& text, const std::string&) { log += text; });
    Reports().Add("services", [] { return "Menu waits for Texts"; });
    app.Run(4.9);
    Frames().DrawNow();
    EXPECT_EQ(log, "");
    app.Run(0.2);
    Frames().DrawNow();
    Frames().DrawNow();
    EXPECT_EQ(log.find("nothing is shown yet"), log.rfind("nothing is shown yet"));
    EXPECT_NE(log.find("Menu waits for Texts"), log.npos);
}

TEST(TextFaults, NameWordsThatPlayersDontSeeWhole) {
    const TestApp app;
    const auto page = ReadTemplate(R"(
            <Node name="page"><CanvasScaler/>
              <Node name="whole"><Rect size="200 30"/><Label text="Podpowiedź"/></Node>
              <Node name="dotted"><Rect size="50 30"/><Label text="Podpowiedź" wrap="false" overflow="ellipsis"/></Node>
              <Node name="broken"><Rect size="50 30"/><Label text="Podpowiedź"/></Node>
            </Node>)",
        "page");
    Instantiate(**page);
    EXPECT_EQ(FindTextFaults(),
        (std::vector<std::string>{
            "page/dotted lacks its end: \"Podpowiedź\"", "page/broken breaks a word: \"Podpowiedź\""}));
}

TEST(HotKeys, LoadAGalleryAnewWithWhatChanged) {
    TestApp app;
    Paths().Shipped = app.Data() + "/assets";
    const auto write = [](const char* name, const char* text) {
        ASSERT_TRUE(Files().Write(Paths().Shipped / name, text));
    };
    write("gallery/scene.xml", "<Node name='scene'><Node name='part' from='part'/></Node>");
    write("part.xml", "<Node name='part'><Node name='old'/></Node>");
    Scenes().Load("gallery/scene");
    app.Step();
    EXPECT_TRUE(Scenes().Find("scene/part/old"));
    write("part.xml", "<Node name='part'><Node name='new'/></Node>");
    app.Key(SDLK_F5);
    app.Step();
    EXPECT_TRUE(Scenes().Find("scene/part/new"));
    EXPECT_FALSE(Scenes().Find("scene/part/old"));
}

}  // namespace
}  // namespace engine
