#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

/// Sets the function that is called with each exception that `Guarded` catches. Returns the previous one.
using FailureHandler = std::function<void(const std::string& where, const std::string& text)>;
FailureHandler SetFailureHandler(FailureHandler handler);

/// Logs the exception that is being handled and passes it to the handler. If memory has run out, the program
/// ends.
void ReportCurrentException(std::string_view where);

/// Runs a callback. An exception in it is reported and goes no further.
template <class F>
bool Guarded(std::string_view where, F&& function) {
    try {
        function();
        return true;
    } catch (...) {
        ReportCurrentException(where);
        return false;
    }
}

}  // namespace engine
