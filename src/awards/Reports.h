#pragma once

#include "core/data/FailureReports.h"
#include "services/analytics/LogEvents.h"

namespace awards {

inline constexpr auto Version = "2.2.0";  // of the module, and of its data
inline constexpr auto Folder = "com.quellmoor.awards";

inline constexpr core::FailureReports Failures{"awards", Version};

inline constexpr services::LogEvent Events[] = {
    {"g_awards_open"},
    {"g_awards_action", "action"},  // back, dc_calendar, retry
    {"awards_toast_show", "type"},  // offline, error
};
inline constexpr services::LogEvents Log{Events, Version};

}  // namespace awards
