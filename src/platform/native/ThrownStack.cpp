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

/// This function replaces the one of the language's runtime that every `throw` calls.
extern "C" [[noreturn]] void __cxa_throw(void* object, void* type, void (*destroy)(void*)) {
    using Throw = void (*)(void*, void*, void (*)(void*));
    static const auto next = reinterpret_cast<Throw>(::dlsym(RTLD_NEXT, "__cxa_throw"));
    lastThrown.Count = ::backtrace(lastThrown.Places.data(), static_cast<int>(lastThrown.Places.size()));
    next(object, type, destroy);
    std::abort();  // it never returns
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
        if (::dladdr(lastThrown.Places[static_cast<std::size_t>(i)], &place) == 0 || !place.dli_sname)
            continue;
        // This function itself, and a sanitizer's around it.
        if (std::string_view(place.dli_sname) == "__cxa_throw") {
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
