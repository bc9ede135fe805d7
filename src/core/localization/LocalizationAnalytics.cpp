#include "core/localization/LocalizationAnalytics.h"

#include "core/data/FailureReports.h"

namespace core {

namespace {

constexpr FailureReports Failures("localization", "2.4.2");

}  // namespace

void ReportUnreadable(const std::string& source, const std::string& subject, const std::string& message) {
    Failures.Report(source, HandledExceptionReason::parse_error, {}, message, {{"subject", subject}});
}

void ReportNoFont(const std::string& language) {
    Failures.Report("LocalizationSettingsChecker",
        HandledExceptionReason::invalid_value,
        {},
        "HasFontForCode " + language + " - false. Need to fix settings",
        {{"subject", "SdfFontsControllerSettings"}});
}

}  // namespace core
