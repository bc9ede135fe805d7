#include "gameplay/ErrorAnalytics.h"

#include "core/data/Outside.h"
#include "engine/base/Log.h"

namespace gameplay {

void ErrorAnalytics::SendHandledException(std::string_view source,
    platform::HandledExceptionReason reason,
    std::string_view object,
    std::string_view message) {
    engine::Log().Error("[HandledException] " + std::string(message));
    core::ReportHandledException({{"module", "game"},
        {"source", std::string(source)},
        {"reason", std::string(engine::NameOf(reason))},
        {"object", std::string(object)},
        {"message", std::string(message)}});
}

}  // namespace gameplay
