#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

/// Hears of every exception that a guarded callback let out. Returns the one before it.
using FailureHandler = std::function<void(const std::string& where, const std::string& text)>;
FailureHandler SetFailureHandler(FailureHandler handler);

/// Logs what is being thrown right now and tells the handler. Running out of memory ends the program.
void ReportCurrentException(std::string_view where);

/// Runs one callback. What it throws is reported and goes no further.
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
