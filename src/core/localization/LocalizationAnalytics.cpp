#include "core/localization/LocalizationAnalytics.h"

#include "core/data/FailureReports.h"

namespace core {

void ReportUnreadable(const std::string& source, const std::string& subject, const std::string& message) {
    constexpr FailureReports failures("localization", "2.4.2");
    failures.Report(source, HandledExceptionReason::parse_error, {}, message, {{"subject", subject}});
}

}  // namespace core
