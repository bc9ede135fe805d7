#include "engine/Engine.h"
#include "engine/base/Log.h"
#include "engine/data/Paths.h"
#include "engine/debug/TestApp.h"
#include "engine/device/Window.h"
#include "engine/run/Frame.h"
#include "engine/run/Posted.h"
#include "engine/run/Routine.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/sound/Voice.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <SDL_events.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <stdexcept>
#include <thread>

namespace engine {
namespace {

class Restless final : public Component {
public:
    void OnFrame(float) override {}
};

class RestingFollower final : public Component {
public:
    void OnLate(float) override {}
};

class Faulty final : public Component {
public:
    void OnLate(float) override {}
    double RestsFor() const override { throw std::runtime_error("on purpose"); }
};

TEST(Rest, LastsUntilSomethingIsDueByItself) {
    const struct {
        const char* Name;
        void (*Do)(Node& node);
        double Rest;
    } cases[] = {
        {"nothing", [](Node&) {}, 30},
        {"a posted call", [](Node&) { Post([] {}); }, 0},
        {"a routine", [](Node& node) { engine::Run(node, []() -> Routine { co_await Seconds(3); }); }, 3},
        {"a condition",
            [](Node& node) { engine::Run(node, []() -> Routine { co_await Until([] { return false; }); }); },
            0.1},
        {"a fulfilled one",
            [](Node& node) { engine::Run(node, []() -> Routine { co_await Until([] { return true; }); }); },
            0},
        {"a delayed call", [](Node& node) { After(node, 2, [] {}); }, 2},
        {"a moving value", [](Node& node) { Scale(node, 2, 5); }, 0},
        {"one that moves later", [](Node& node) { Scale(node, 2, 5).Delay(4); }, 4},
        {"a ticking timer", [](Node& node) { Sequence(node).CallAt(1, [] {}).Loops(-1); }, 1},
        {"a wait inside a part of it",
            [](Node& node) { Sequence(node).Append(Sequence(node).Wait(4).Append(Scale(node, 2, 5))); },
            4},
        {"a paused one", [](Node& node) { Sequence(node).CallAt(1, [] {}).Loops(-1).Pause(); }, 30},
        {"a component that wants frames", [](Node& node) { node.Add<Restless>(); }, 0},
        {"one that follows others", [](Node& node) { node.Add<RestingFollower>(); }, 30},
        {"one that fails to say it",
            [](Node& node) {
                Log().Silent = true;
                node.Add<Faulty>();
            },
            0},
        {"a sound",
            [](Node& node) {
                Voice& voice = node.Add<Voice>();
                voice.Clip = std::make_shared<Clip>(Clip{8000, 1, std::vector<std::int16_t>(16000)});
                voice.Play(1);
            },
            3},
    };
    for (const auto& [name, act, rest] : cases) {
        SCOPED_TRACE(name);
        TestApp app;
        app.Time().Utc = Date::Of(2026, 8, 14, 10, 24, 10, DateKind::Utc);  // the status bar changes in 50 s
        app.Run(6);  // what watches over the start is done
        Node& node = Scenes().Top().Add("node");
        for (int i = 0; i < 4; ++i) Frames().Run(0, true);  // the picture has settled
        act(node);
        if (node.Components().size() > 0) Hooks().RunStarts();
        // What waits must have begun to wait.
        for (int i = 0; i < 4 && rest > 0; ++i) Frames().Run(0, true);
        const double found = Frames().RestsFor();
        if (rest == 30) {
            EXPECT_GT(found, 30);
        } else {
            EXPECT_NEAR(found, rest, 1e-3);
        }
    }
}

TEST(Rest, EndsOnTimeAndByACallFromAnotherThread) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    {
        TestApp app;
        Clock().SetSource(FrameClock().Source());  // a real one
        OpenWindow(app.Device(), "test");
        double before = 0, after = 0, called = 0;
        std::int64_t frames = 0;
        std::thread other;
        // It is asked now and then, which must not put off what is due.
        engine::Run(App::Current(), []() -> Routine { co_await Until([] { return false; }); });
        engine::Run(App::Current(), [&]() -> Routine {
            co_await Seconds(0.3f);
            before = Clock().Time;
            frames = Clock().Frame;
            After(App::Current(), 0.25f, [&] { called = Clock().Time; });
            co_await Seconds(0.5f);
            after = Clock().Time;
            frames = Clock().Frame - frames;
            other = std::thread([&] {
                Post([&] {
                    app.Device().SetBackground(true);
                    SDL_Event close{};
                    close.type = SDL_QUIT;
                    SDL_PushEvent(&close);  // must end it in the background, too
                });
            });
        });
        RunUntilQuit(app.Device());  // without the other thread's call it would sleep on
        other.join();
        EXPECT_GE(after - before, 0.5 - 1e-6);
        EXPECT_NEAR(called - before, 0.25, 0.1);
        EXPECT_LT(frames, 10) << "it slept meanwhile";
    }
    unsetenv("SDL_VIDEODRIVER");
}

TEST(Rest, LetsThePicturesBeDrawnEvenIfTheFirstScenesHadNone) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    {
        TestApp app;
        Clock().SetSource(FrameClock().Source());
        OpenWindow(app.Device(), "test");
        SetTemplateFinder(
            [](std::string_view, const AssetScope*) { return *ReadTemplate("<Node/>", "scene"); });
        const auto areDrawn = [] { return Files().Size(Paths().Cache / "derived").ValueOr(0) > 500'000; };
        const auto play = [&] {
            engine::Run(App::Current(), [&]() -> Routine {
                co_await Until([&] { return areDrawn() || Clock().Time > 10; });
                SDL_Event close{};
                close.type = SDL_QUIT;
                SDL_PushEvent(&close);
            });
        };
        Scenes().Load("splash", [&] { Scenes().Load("menu", [&] { Scenes().Load("game", play); }); });
        RunUntilQuit(app.Device());
        EXPECT_TRUE(areDrawn());
    }
    unsetenv("SDL_VIDEODRIVER");
}

TEST(Frame, APartOfItMayAttachMore) {
    TestApp app;
    std::string told;
    Frames().Attach(Step::Frame, "first", [&told, letter = 'a'] {
        if (told.empty()) {
            for (int i = 0; i < 100; ++i) Frames().Attach(Step::Frame, "more", [] {});
        }
        told += letter;
    });
    app.Step();
    app.Step();
    EXPECT_EQ(told, "aa");
}

}  // namespace
}  // namespace engine
