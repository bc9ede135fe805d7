#include "platform/native/ThrownStack.h"

#include "engine/base/ClassName.h"

#include <dlfcn.h>
#include <execinfo.h>

#include <array>
#include <cstdlib>
#include <cstring>
#include <exception>
#include <mutex>
#include <string_view>

namespace {

struct Thrown {
    const void* Exception = nullptr;
    std::array<void*, 48> Places{};
    int Count = 0;
};
/// The latest exceptions of all threads. One from a background task is reported later, on the main thread.
std::array<Thrown, 8> latest;
std::size_t thrownInAll = 0;
std::mutex latestLock;

}  // namespace

/// Every `throw` calls `__cxa_throw` of the C++ runtime. `OnThrow` has the same name in the program, so it is
/// called instead: it notes the stack and then calls the runtime's function.
extern "C" [[noreturn]] void OnThrow(void* object, void* type, void (*destroy)(void*)) __asm__("__cxa_throw");

void OnThrow(void* object, void* type, void (*destroy)(void*)) {
    static const auto next = reinterpret_cast<decltype(&OnThrow)>(::dlsym(RTLD_NEXT, "__cxa_throw"));
    Thrown thrown{object};
    thrown.Count = ::backtrace(thrown.Places.data(), static_cast<int>(thrown.Places.size()));
    {
        const std::lock_guard lock(latestLock);
        latest[thrownInAll++ % latest.size()] = thrown;
    }
    next(object, type, destroy);
    std::abort();  // never reached, because `next` doesn't return
}

namespace platform {

namespace {

/// Finds the function that contains a call. `place` is the address to which the call returns. If the call
/// never returns, that address may already belong to the next function, so the byte before it counts.
bool FindFunction(void* place, Dl_info& found) {
    return ::dladdr(static_cast<char*>(place) - 1, &found) != 0 && found.dli_sname;
}

/// Whether this is `OnThrow`, or a sanitizer's function around it. They don't belong to the stack.
bool IsThrow(const Dl_info& function) {
    return std::string_view(function.dli_sname) == "__cxa_throw";
}

}  // namespace

StackFrame FrameOf(const char* linkerName) {
    const std::string name = engine::Readable(linkerName);
    std::size_t arguments = name.size(), scope = name.npos;
    int depth = 0;
    for (std::size_t i = 0; i < name.size(); ++i) {
        const char c = name[i];
        if (c == '(' && depth == 0) arguments = i;
        if (c == '<' || c == '(' || c == '{') ++depth;
        if (c == '>' || c == ')' || c == '}') --depth;
        if (depth == 0 && name.compare(i, 2, "::") == 0) scope = i;
    }
    if (scope == name.npos || arguments < scope) return {"", name.substr(0, arguments)};
    return {name.substr(0, scope), name.substr(scope + 2, arguments - scope - 2)};
}

std::vector<StackFrame> ThrownStack() {
    // An `exception_ptr` is just the address of the exception.
    const std::exception_ptr caught = std::current_exception();
    const void* exception = nullptr;
    std::memcpy(&exception, &caught, sizeof(exception));
    Thrown thrown;
    {
        const std::lock_guard lock(latestLock);
        // From the oldest to the newest, because an address may have been used before.
        for (std::size_t i = 0; i < latest.size(); ++i) {
            const Thrown& each = latest[(thrownInAll + i) % latest.size()];
            if (each.Exception == exception) thrown = each;
        }
    }
    std::vector<StackFrame> frames;
    for (int i = 0; i < thrown.Count; ++i) {
        Dl_info place{};
        if (!FindFunction(thrown.Places[i], place)) continue;
        if (IsThrow(place)) {
            frames.clear();
            continue;
        }
        frames.push_back(FrameOf(place.dli_sname));
    }
    return frames;
}

const char* RunningFunction() {
    std::array<void*, 48> places{};
    const int count = ::backtrace(places.data(), static_cast<int>(places.size()));
    Dl_info own{}, place{};
    ::dladdr(reinterpret_cast<const void*>(&RunningFunction), &own);
    for (int i = 1; i < count; ++i) {
        const bool isKnown = FindFunction(places[static_cast<std::size_t>(i)], place);
        // `RunningFunction` itself is left out. With a sanitizer it is the second function of the stack, not
        // the first.
        const bool isThis = place.dli_saddr == own.dli_saddr;
        if (isKnown && !isThis && !IsThrow(place) && place.dli_fbase == own.dli_fbase) return place.dli_sname;
    }
    return nullptr;
}

}  // namespace platform
