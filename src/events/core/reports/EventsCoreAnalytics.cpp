#include "events/core/reports/EventsCoreAnalytics.h"

#include <algorithm>

namespace events {

namespace {

/// These reports are about the event and its files, not about what the player does in it.
constexpr std::string_view WithoutAdditions[] = {"lo_state", "lo_validation_error", "lo_download_error"};

}  // namespace

void AnalyticsEventMeta::Send(std::string_view report,
    std::initializer_list<platform::EventValue> values,
    const platform::EventParams& more) const {
    const bool hasAdditions = std::ranges::find(WithoutAdditions, report) == std::end(WithoutAdditions);
    platform::EventParams all = hasAdditions ? Additions : platform::EventParams();
    all.insert(all.end(), more.begin(), more.end());
    EventsCoreAnalytics.Send(report,
        values,
        {{"id", AnalyticsId},
            {"uid", EventId},
            {"lo_type", EventTypeName},
            {"segment_id", Segment},
            {"module_ver", ModuleVersion}},
        all);
}

}  // namespace events
