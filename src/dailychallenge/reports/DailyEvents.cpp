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
    if (fault.What != core::SavedRecordFault::Kind::BadCopy) return;  // the storage reports all others
    Failures.Report(fault.File.filename().string(), core::HandledExceptionReason::parse_error);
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
