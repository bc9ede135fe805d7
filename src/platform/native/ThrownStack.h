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

/// The functions that were running when the exception that is being handled was thrown, the innermost first.
/// It may have been thrown on another thread.
std::vector<StackFrame> ThrownStack();

/// The innermost of the game's own functions that is running, in the form for `FrameOf`, or null if
/// its name isn't known. Signal handlers may call this: only the very first call allocates memory.
const char* RunningFunction();

}  // namespace platform
