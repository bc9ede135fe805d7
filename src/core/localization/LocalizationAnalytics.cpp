#include "core/localization/LocalizationAnalytics.h"

#include "core/data/Outside.h"

#include <utility>

namespace core {

void ReportUnreadable(std::string source, std::string subject, std::string message) {
    EventTexts texts{{"module", "localization"},
        {"version", "2.4.2"},
        {"source", std::move(source)},
        {"reason", "parse_error"},
        {"subject", std::move(subject)}};
    if (!message.empty()) texts.emplace_back("message", std::move(message));
    ReportHandledException(std::move(texts));
}

}  // namespace core
