#pragma once

#include <string>
#include <vector>

namespace platform {

struct StackFrame {
    std::string Class;  // with its namespace; a function's namespace, if it belongs to no class
    std::string Method;
};

/// Where this thread last threw an exception: the functions that were running, the innermost first. When
/// somebody catches it, they are gone.
std::vector<StackFrame> LastThrownStack();

/// The innermost of the game's own functions that is running, in the form for `engine::Readable`, or null if
/// its name isn't known. Signal handlers may call this: only the very first call allocates memory.
const char* RunningFunction();

}  // namespace platform
