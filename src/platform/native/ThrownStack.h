#pragma once

#include <string>
#include <vector>

namespace platform {

struct StackFrame {
    std::string Class;  // the class with its namespace; for a function outside classes, the namespace
    std::string Method;
};

/// Splits the linker's name of a function: that of "a::B<c::D>::E(f::G) const" is E of a::B<c::D>.
StackFrame FrameOf(const char* linkerName);

/// The functions that were running when this thread last threw an exception, the innermost first. After the
/// exception is caught, this is the only way to find them.
std::vector<StackFrame> LastThrownStack();

/// The innermost of the game's own functions that is running, in the form for `FrameOf`, or null if
/// its name isn't known. Signal handlers may call this: only the very first call allocates memory.
const char* RunningFunction();

}  // namespace platform
