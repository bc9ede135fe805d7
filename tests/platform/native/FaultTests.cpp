#include "core/runtime/FaultTools.h"
#include "engine/debug/Script.h"
#include "engine/run/Posted.h"
#include "platform/native/QuellUtils.h"
#include "platform/standins/FaultWatch.h"
#include "tests/TempFolder.h"
#include "tests/platform/PlatformTest.h"

#include <cstdlib>
#include <stdexcept>
#include <thread>

// These functions stand outside the unnamed namespace, so their names are known when the program runs.
[[noreturn, gnu::noinline]] void EndInAFault();
void EndInAFault() {
    std::abort();
}
[[noreturn, gnu::noinline]] void ThrowToNobody();
void ThrowToNobody() {
    throw std::runtime_error("nobody listens");
}

namespace {

using namespace platform;

TEST(Faults, WhatEndedARunIsReportedAtTheNextStart) {
    const TempFolder folder;
    const auto hangAndCrash = [&] {
        PlatformApp game({.Data = folder.Path()});
        core::AddFaultTools();
        engine::Post([&] { game.App.Time().Advance(7); });
        game.App.Step();
        engine::Post([&] {
            game.App.Time().Advance(9);
            ::raise(SIGCONT);  // the process was stopped meanwhile, which is no hang
        });
        game.App.Step();
        (void)engine::Scripts().Play("crash", "fault");
    };
    EXPECT_EXIT(hangAndCrash(), testing::KilledBySignal(SIGABRT), "This is a test crash, ignore.");

    for (const char* run : {"the next", "the one after it"}) {
        SCOPED_TRACE(run);
        PlatformApp game({.Data = folder.Path()});
        const std::string log = engine::Files().Read(folder.Path() + "/crashes.log").ValueOr("");
        const std::size_t crash = log.find(" This is a test crash, ignore.");
        EXPECT_NE(crash, log.npos) << log;
        EXPECT_EQ(log.rfind("test crash"), log.find("test crash")) << "told once";
        EXPECT_NE(log.find(" no answer for 7.0 s\n"), log.npos) << log;
        game.App.Time().Advance(110);
        const QuellUtils utils;
        EXPECT_GE(utils.SecondsFromLastCrash(), 90);
        EXPECT_GE(utils.SecondsFromLastAnr(), 90);
    }
}

TEST(Faults, TheReportOfACrashNamesTheFunction) {
    const TempFolder folder;
    const auto crash = [&](bool throws) {
        const PlatformApp game({.Data = folder.Path()});
        if (throws) std::thread(ThrowToNobody).join();  // nobody can catch it there
        EndInAFault();
    };
    for (const bool throws : {false, true}) {
        EXPECT_EXIT(crash(throws), testing::KilledBySignal(SIGABRT), "");
        const PlatformApp game({.Data = folder.Path()});
        const std::string log = engine::Files().Read(folder.Path() + "/crashes.log").ValueOr("");
        const char* fault = throws ? " nobody listens (ThrowToNobody)\n" : " ABRT (EndInAFault)\n";
        EXPECT_NE(log.find(fault), log.npos) << log;
    }
}

std::size_t Deeper(const std::size_t* above) {
    const volatile std::size_t depth = *above + 1;
    const std::size_t here = depth;
    return here == 0 ? 0 : Deeper(&here) + depth;
}

TEST(Faults, ACrashWithoutAnyStackLeftIsWrittenDown) {
    const auto crash = [] {
        const PlatformApp game;
        const std::size_t start = 0;
        (void)Deeper(&start);
    };
    EXPECT_DEATH(crash(), "The game died.*SEGV|stack-overflow");
}

/// What was downloaded may be what ends the game at each start.
TEST(Faults, AfterTwoCrashesInARowTheGameIsCareful) {
    const TempFolder folder;
    const auto crash = [&](double seconds) {
        PlatformApp game({.Data = folder.Path()});
        game.App.Time().Advance(seconds);
        core::AddFaultTools();
        (void)engine::Scripts().Play("crash", "fault");
    };
    const auto isCareful = [&] {
        const engine::TestApp app({.Data = folder.Path()});
        return engine::Singleton<FaultWatch>().IsCareful();
    };
    EXPECT_EXIT(crash(0), testing::KilledBySignal(SIGABRT), "");
    EXPECT_FALSE(isCareful()) << "one may happen";
    EXPECT_EXIT(crash(0), testing::KilledBySignal(SIGABRT), "");
    EXPECT_EXIT(crash(0), testing::KilledBySignal(SIGABRT), "");
    {
        PlatformApp game({.Data = folder.Path()});  // its plugins hear of the crash
        EXPECT_TRUE(engine::Singleton<FaultWatch>().IsCareful());
    }
    EXPECT_TRUE(isCareful()) << "a careful run says nothing of what it left out";

    constexpr double year = 365 * 24 * 3600;
    EXPECT_EXIT(crash(year), testing::KilledBySignal(SIGABRT), "");
    { const PlatformApp game({.Data = folder.Path()}); }
    EXPECT_FALSE(isCareful()) << "the device's clock was ahead, and is right again";
}

TEST(Faults, AGameThatIsKilledInAnEndlessFrameHasCrashed) {
    for (const bool isEndless : {true, false}) {
        const TempFolder folder;
        const auto hang = [&] {
            PlatformApp game({.Data = folder.Path()});
            engine::Post([&] {
                ::raise(SIGVTALRM);  // as after ten seconds of work
                if (isEndless) ::raise(SIGKILL);
            });
            game.App.Run(1);
            ::raise(SIGKILL);
        };
        for (int run = 0; run < 2; ++run) EXPECT_EXIT(hang(), testing::KilledBySignal(SIGKILL), "");
        const engine::TestApp app({.Data = folder.Path()});
        EXPECT_EQ(engine::Singleton<FaultWatch>().IsCareful(), isEndless);
    }
}

}  // namespace
