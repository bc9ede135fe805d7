#pragma once

#include "core/data/FailureReports.h"
#include "services/analytics/AnalyticsEvents.h"

namespace awards {

inline constexpr auto Version = "2.2.0";  // of this module and its stored data
inline constexpr auto Folder = "com.quellmoor.awards";

inline constexpr core::FailureReports Failures{"awards", Version};

inline constexpr services::AnalyticsEvent Events[] = {
    {"g_awards_open"},
    {"g_awards_action", "action"},  // values of "action": back, dc_calendar, retry
    {"awards_toast_show", "type"},  // values of "type": offline, error
};
inline constexpr services::AnalyticsEvents Analytics{Events, Version};

}  // namespace awards
