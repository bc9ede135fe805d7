#include "engine/base/Log.h"
#include "engine/debug/TestApp.h"
#include "engine/run/Frame.h"
#include "engine/run/Posted.h"
#include "engine/run/Tasks.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <thread>

namespace engine {
namespace {

TEST(Tasks, AnswerOnTheMainThreadWhileTheirOwnerLives) {
    TestApp app;
    const auto main = std::this_thread::get_id();
    auto owner = std::make_unique<Tracked>();
    std::string told;
    Tasks().Run([] { return 42; }).Then(*owner, [&](int answer) {
        told += std::to_string(answer);
        EXPECT_EQ(std::this_thread::get_id(), main);
    });
    Tasks().Wait();
    EXPECT_EQ(told, "") << "the answer waits for the next frame";
    app.Step();
    EXPECT_EQ(told, "42");
    Tasks().Run([] { return 1; }).Then(*owner, [&](int) { told += "late"; });
    Tasks().Wait();
    owner.reset();
    app.Step();
    EXPECT_EQ(told, "42");
}

TEST(Tasks, JobsOfOneKeyKeepTheirOrderAndSurviveFaults) {
    TestApp app;
    Log().Silent = true;
    std::string order;  // one key: never two at once
    for (char c = 'a'; c <= 'z'; ++c) {
        Tasks().Queue("file").Run([&order, c] {
            if (c == 'a') std::this_thread::sleep_for(std::chrono::milliseconds(20));
            order += c;
            if (c == 'd') throw std::runtime_error("on purpose");
        });
    }
    int failures = 0;
    App::Current().Failed.Add(App::Current(), [&](const std::string&, const std::string&) { ++failures; });
    Tasks().Wait();
    app.Step();
    EXPECT_EQ(order, "abcdefghijklmnopqrstuvwxyz");
    EXPECT_EQ(failures, 1);
}

// Who saves at the very end may post from its thread, which wakes the frames.
TEST(Tasks, TheFramesAreThereAsLongAsTheThreads) {
    static std::atomic<bool> areThere;
    struct Saver {
        ~Saver() {
            Tasks().Run([] {
                std::this_thread::sleep_for(std::chrono::milliseconds(20));
                areThere = Singletons::Current().Has<FrameLoop>();
            });
        }
    };
    areThere = false;
    {
        TestApp app;
        Singleton<Saver>();
    }
    EXPECT_TRUE(areThere);
}

// The sanitized run sees what would stay behind.
TEST(Posted, AtTheEndACallGoesWithAllThatItPostsInGoing) {
    struct Last {
        std::shared_ptr<int> Something = std::make_shared<int>();
        ~Last() {
            Post([something = Something] {});
        }
    };
    TestApp app;
    Post([last = std::make_shared<Last>()] {});
}

TEST(Posted, WhatACallPostsRunsInTheSameStep) {
    TestApp app;
    std::string order;
    Post([&] {
        order += "a";
        Post([&] { order += "c"; });
        throw std::runtime_error("on purpose");
    });
    Post([&] { order += "b"; });
    Log().Silent = true;
    app.Step();
    EXPECT_EQ(order, "abc");
}

TEST(RunProcess, PassesArgumentsAsTheyAre) {
    const ProcessResult result = RunProcess({"printf", "%s|", "a b", "$HOME", "'"});
    EXPECT_EQ(result.ExitCode, 0);
    EXPECT_EQ(result.Output, "a b|$HOME|'|");
    EXPECT_NE(RunProcess({"/no/such/program"}).ExitCode, 0);
}

TEST(RunProcess, ASignalDoesntCutItOff) {
    struct sigaction action {};
    struct sigaction before {};
    action.sa_handler = [](int) {};  // without SA_RESTART
    ::sigaction(SIGUSR1, &action, &before);
    const ProcessResult result = RunProcess({"sh",
        "-c",
        "sleep 0.1; kill -USR1 $PPID; sleep 0.1; echo late; exec >&- 2>&-; sleep 0.1; kill -USR1 $PPID; "
        "sleep 0.1; exit 3"});
    ::sigaction(SIGUSR1, &before, nullptr);
    EXPECT_EQ(result.Output, "late\n");
    EXPECT_EQ(result.ExitCode, 3);
}

}  // namespace
}  // namespace engine
