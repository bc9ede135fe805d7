#include "engine/run/Routine.h"

#include "engine/base/Log.h"
#include "engine/debug/TestApp.h"
#include "engine/run/App.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Routine, KnowsWhetherWhatItWaitedForHasCome) {
    const struct {
        const char* Name;
        double ComesAfter;
        const char* Said;
    } cases[] = {
        {"in time", 1, "it came; "},
        {"too late", 3, "2 seconds went by without the post; it didn't come; "},
        {"at the last moment", 1.99, "it came; "},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.Name);
        TestApp app;
        Log().Silent = true;
        std::string said;
        Log().Message.Add(App::Current(),
            [&](LogKind, const std::string& text, const std::string&) { said += text + "; "; });
        bool isThere = false;
        engine::Run(App::Current(), [&]() -> engine::Routine {
            const bool came = co_await Until([&] { return isThere; }, AtMost{2, "the post"});
            said += came ? "it came; " : "it didn't come; ";
        });
        app.Run(each.ComesAfter);
        isThere = true;
        app.Run(0.1);
        EXPECT_EQ(said, each.Said);
    }
}

}  // namespace
}  // namespace engine
