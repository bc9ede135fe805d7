#pragma once

#include "engine/base/Log.h"
#include "engine/data/Fields.h"
#include "platform/native/ThrownStack.h"

#include <map>
#include <string>

namespace platform {

struct CrashReportSettings {
    void Fields(engine::Visitor& visit) { VISIT(SpamCount, ErrorAsNonFatal); }

    int SpamCount = 2;             // at which time the same one is reported once more, marked as spam
    bool ErrorAsNonFatal = false;  // also what is merely logged as an error
};

/// Reports the exceptions that the game survived to its makers.
class QuellCrashlytics final : public engine::Tracked {
public:
    QuellCrashlytics();

private:
    void LogException(const std::string& text, const std::vector<StackFrame>& stack);
    CrashReportSettings _settings;
    std::map<std::string, int> _seen;  // by the beginning of the stack, or of the text without one
};

}  // namespace platform
