#include "events/core/reports/EventsCoreAnalytics.h"

namespace events {

void AnalyticsEventMeta::Send(std::string_view report,
    std::initializer_list<platform::EventValue> values,
    const platform::EventParams& more) const {
    platform::EventParams all = Additions;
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
