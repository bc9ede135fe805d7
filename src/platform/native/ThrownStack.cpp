#include "platform/native/ThrownStack.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <array>
#include <cstdlib>
#include <memory>
#include <string_view>

namespace {

struct Thrown {
    std::array<void*, 48> Places{};
    int Count = 0;
};
thread_local Thrown lastThrown;

}  // namespace

/// Every `throw` calls a function of the language's runtime. This one has its name and stands before it.
extern "C" [[noreturn]] void OnThrow(void* object, void* type, void (*destroy)(void*)) __asm__("__cxa_throw");

void OnThrow(void* object, void* type, void (*destroy)(void*)) {
    static const auto next = reinterpret_cast<decltype(&OnThrow)>(::dlsym(RTLD_NEXT, "__cxa_throw"));
    lastThrown.Count = ::backtrace(lastThrown.Places.data(), static_cast<int>(lastThrown.Places.size()));
    next(object, type, destroy);
    std::abort();  // it doesn't return
}

namespace platform {

namespace {

/// "a::B<c::D>::E(f::G) const" is E of a::B<c::D>.
StackFrame Split(std::string name) {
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

}  // namespace

std::vector<StackFrame> LastThrownStack() {
    std::vector<StackFrame> frames;
    for (int i = 0; i < lastThrown.Count; ++i) {
        Dl_info place{};
        if (::dladdr(lastThrown.Places[i], &place) == 0 || !place.dli_sname) continue;
        if (std::string_view(place.dli_sname) == "__cxa_throw") {  // ours, and a sanitizer's around it
            frames.clear();
            continue;
        }
        int status = 0;
        const std::unique_ptr<char, void (*)(void*)> name(
            abi::__cxa_demangle(place.dli_sname, nullptr, nullptr, &status), std::free);
        frames.push_back(Split(status == 0 ? name.get() : place.dli_sname));
    }
    return frames;
}

}  // namespace platform
