#include "engine/base/Guarded.h"

#include "engine/base/Log.h"
#include "engine/base/Singletons.h"

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <new>
#include <utility>

namespace engine {

namespace {

struct FailureState {
    FailureHandler Handler;
    bool IsTelling = false;
};

}  // namespace

FailureHandler SetFailureHandler(FailureHandler handler) {
    return std::exchange(Singleton<FailureState>().Handler, std::move(handler));
}

void ReportCurrentException(std::string_view where) {
    std::string text = "unknown exception";
    try {
        throw;
    } catch (const std::bad_alloc&) {
        std::fputs("out of memory\n", stderr);
        std::abort();
    } catch (const std::exception& error) {
        text = error.what();
    } catch (...) {
    }
    if (!Singletons::Exist()) {
        std::fprintf(stderr, "error: %.*s: %s\n", static_cast<int>(where.size()), where.data(), text.c_str());
        return;
    }
    // The same fault is logged only once, because it may return in every frame.
    Log().Once(LogKind::Error, std::string(where) + ": " + text);
    FailureState& state = Singleton<FailureState>();
    if (!state.Handler || state.IsTelling) return;
    state.IsTelling = true;
    state.Handler(std::string(where), text);
    state.IsTelling = false;
}

}  // namespace engine
