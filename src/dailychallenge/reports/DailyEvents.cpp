#include "dailychallenge/reports/DailyEvents.h"

#include "dailychallenge/state/Dates.h"

namespace dailychallenge {

void ReportError(ErrorCode code, std::string_view context, std::string_view type) {
    constexpr std::size_t longest = 32;
    std::string message = std::to_string(static_cast<int>(code)) + ":";
    message += context;
    Analytics.Send("dc_error", {type, message.substr(0, longest)});
}

void ReportRecord(const core::SavedRecordFault& fault) {
    using Kind = core::SavedRecordFault::Kind;
    using Reason = core::HandledExceptionReason;
    if (fault.What == Kind::Lost) return;  // each damaged copy of the record was already reported
    const bool isReading = fault.What == Kind::BadCopy;
    Failures.Report(fault.File.filename().string(),
        isReading ? Reason::parse_error : Reason::write_exception,
        {},
        fault.Why);
}

std::string MonthText(engine::Date month) {
    return month.Format("yyyy_MM");
}
std::string_view DayText(engine::Date day) {
    return day.Midnight() == Today() ? "current" : "past";
}
std::string DayDifference(engine::Date day) {
    return std::to_string((day.Midnight() - Today()).Days());
}
std::string MonthDifference(engine::Date month) {
    return std::to_string(MonthsBetween(Today(), month));
}

}  // namespace dailychallenge
