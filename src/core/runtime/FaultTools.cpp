#include "core/runtime/FaultTools.h"

#ifdef FLETCH_FAULT_TOOLS

#include "engine/base/Guarded.h"
#include "engine/debug/Script.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <thread>

namespace core {

void AddFaultTools() {
    using Call = engine::ScriptBook::Call;
    using Done = engine::Result<void>;
    engine::Scripts().Add("fail", "", [](const Call&) -> Done {
        engine::Guarded("script", [] { throw std::runtime_error("TestNonfatal"); });
        return {};
    });
    engine::Scripts().Add("hang", "", [](const Call&) -> Done {
        std::this_thread::sleep_for(std::chrono::seconds(7));
        return {};
    });
    engine::Scripts().Add("crash", "", [](const Call&) -> Done {
        std::fputs("This is a test crash, ignore.\n", stderr);
        std::abort();
    });
}

}  // namespace core

#else

void core::AddFaultTools() {}

#endif
