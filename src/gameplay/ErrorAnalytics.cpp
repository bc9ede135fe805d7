#include "gameplay/ErrorAnalytics.h"

#include "engine/base/Log.h"

namespace gameplay {

void ErrorAnalytics::SendHandledException(std::string_view source,
    platform::HandledExceptionReason reason,
    std::string_view object,
    std::string_view message) {
    engine::Log().Error("[HandledException] " + std::string(message));
    constexpr platform::FailureReports failures("game");
    failures.Report(source, reason, object, message);
}

}  // namespace gameplay
