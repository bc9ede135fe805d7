#pragma once

#include "core/data/FailureReports.h"
#include "core/storage/SavedRecord.h"
#include "engine/base/Date.h"
#include "engine/base/EnumNames.h"
#include "services/analytics/AnalyticsEvents.h"

#include <string>
#include <string_view>

namespace dailychallenge {

/// The module's name in the folder of saves, in analytics and in reports.
inline constexpr const char* ModuleFolder = "com.quellmoor.dailychallenge";
inline constexpr const char* ModuleVersion = "3.3.2";
inline constexpr core::FailureReports Failures{"dailychallenge", ModuleVersion};

/// Where a day's level was started from.
enum class PlayClickSource { action_sheet, banner, calendar, win_screen, lose_screen };
engine::AsWritten Names(PlayClickSource);  // analytics get the names of the enum's members

/// Why a day can't be played.
enum class PopupReason { no_internet, no_content, incorrect_date };
engine::AsWritten Names(PopupReason);  // analytics get the names of the enum's members

/// All analytics events of this module, with their parameters in order:
///
/// Analytics.Send("dc_calendar_month_show", {MonthText(month), "swipe"});
inline constexpr services::AnalyticsEvent Events[] = {
    {"dc_calendar_show", "from state"},
    {"dc_calendar_info_show"},
    {"dc_calendar_month_show", "month by"},  // by: swipe, arrow_tap, show_calendar
    {"dc_calendar_play",
        "day day_diff month month_diff state progress available user_level level_id source type"},
    {"dc_calendar_cupGot", "count month_diff month user_level"},
    {"dc_download_catalog_finish", "from to success error"},
    {"dc_download_pack_start", "id"},
    {"dc_download_pack_finish", "id success error"},
    {"dc_banner", "state"},
    {"dc_no_content", "reason"},
    {"dc_error", "type message"},
    {"dc_lose_screen", "type issue widgets level_id month day day_diff"},
    {"dc_win_screen", "type widgets level_id month day day_diff"},
    {"dc_lose_screen_close", "type action"},  // action: restart, calendar, back
    {"dc_toast_show", "screen type"},         // screen: cup, calendar; type: error, offline
};
inline constexpr services::AnalyticsEvents Analytics{Events, ModuleVersion};

enum class ErrorCode {
    WriteToFile = 2,
    ContentIsNotValid = 5,
    CantParseContent = 6,
    NoExpectedData = 9,
    RequestFailed = 10,
};
/// Sends "dc_error". The type is dc_content, dc_content_local, cup or os.
void ReportError(ErrorCode code, std::string_view context, std::string_view type);
/// Reports that a copy of one of this module's records is damaged.
void ReportRecord(const core::SavedRecordFault& fault);

/// The month for analytics: "2026_08".
std::string MonthText(engine::Date month);
/// The day for analytics: "current" for today, otherwise "past".
std::string_view DayText(engine::Date day);
/// The number of days from today: 0 for today, -3 for three days ago.
std::string DayDifference(engine::Date day);
/// The number of months from this one: 0 for this month, -1 for the last one.
std::string MonthDifference(engine::Date month);

}  // namespace dailychallenge
