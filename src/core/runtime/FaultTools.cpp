#include "core/runtime/FaultTools.h"

#include "engine/base/Clock.h"
#include "engine/base/Guarded.h"
#include "engine/debug/Script.h"
#include "engine/run/Posted.h"

#include <chrono>
#include <exception>
#include <stdexcept>
#include <thread>

namespace core {

namespace {

void Hang() {
    constexpr int seconds = 7;
    std::this_thread::sleep_for(std::chrono::seconds(seconds));
    // The test clock of a script stands still while the program sleeps, so it is moved by hand.
    if (auto* time = dynamic_cast<engine::ManualTime*>(engine::Clock().Source().get()))
        time->Advance(seconds);
}

/// Ends the program in the same way as an exception that nobody catches.
[[noreturn]] void Crash() {
    try {
        throw std::runtime_error("This is a test crash, ignore.");
    } catch (const std::exception&) {
        std::terminate();
    }
}

}  // namespace

void AddFaultTools() {
    using Call = engine::ScriptBook::Call;
    using Done = engine::Result<void>;
    engine::Scripts().Add("fail", "", "a callback throws", [](const Call&) -> Done {
        engine::Guarded("script", [] { throw std::runtime_error("TestNonfatal"); });
        return {};
    });
    engine::Scripts().Add("hang", "", "the main thread stands still", [](const Call& call) -> Done {
        engine::Post(&Hang);  // so that it happens during a frame
        call.Hands.Step();
        return {};
    });
    engine::Scripts().Add(
        "crash", "", "the program dies of an error that nobody catches", [](const Call&) -> Done {
            Crash();
        });
}

}  // namespace core
