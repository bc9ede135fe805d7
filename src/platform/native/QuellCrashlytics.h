#pragma once

#include "engine/base/Log.h"
#include "platform/native/ThrownStack.h"

#include <map>
#include <string>

namespace platform {

/// Reports the exceptions that the game survived to its makers. One that comes again and again is reported
/// `SpamCount` times, the last time marked as spam.
class QuellCrashlytics final : public engine::Tracked {
public:
    QuellCrashlytics();

    int SpamCount = 2;
    bool ErrorAsNonFatal = false;  // also what is merely logged as an error

private:
    void LogException(const std::string& text, const std::vector<StackFrame>& stack);
    std::map<std::string, int> _seen;  // by the beginning of the stack, or of the text without one
};

}  // namespace platform
