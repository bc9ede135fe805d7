#pragma once

#include "engine/base/Log.h"
#include "engine/data/Fields.h"
#include "platform/native/ThrownStack.h"

#include <map>
#include <string>

namespace platform {

struct CrashReportSettings {
    void Fields(engine::Visitor& visit) { VISIT(SpamCount, ErrorAsNonFatal); }

    int SpamCount = 2;             // at this occurrence a fault is reported once more, marked as spam
    bool ErrorAsNonFatal = false;  // also reports errors that are only logged
};

/// Reports to the makers each exception that didn't end the game.
class QuellCrashlytics final : public engine::Tracked {
public:
    QuellCrashlytics();

private:
    void LogException(const std::string& text, const std::vector<StackFrame>& stack);
    CrashReportSettings _settings;
    /// How often each fault has occurred, by the beginning of its stack. Faults without a stack are found by
    /// the beginning of their text.
    std::map<std::string, int> _seen;
};

}  // namespace platform
