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

/// The innermost of the game's own functions that the linker knows, for the handler of a signal: it takes no
/// memory once it has been called. `engine::Readable` makes words of it; none: nobody knows.
const char* RunningFunction();

}  // namespace platform
