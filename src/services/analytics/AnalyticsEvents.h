#pragma once

#include "platform/analytics/EventValue.h"

#include <initializer_list>
#include <span>
#include <string_view>

namespace services {

/// An event that a feature reports: its name, and the names of its parameters in the order in which they are
/// sent, separated by blanks. Parameters at the end that have a question mark may be left out. In place of a
/// `*` the sender may add further parameters.
struct AnalyticsEvent {
    std::string_view Name;
    std::string_view Parameters = {};
};

/// All events of a feature, in one table:
///
///   constexpr services::AnalyticsEvent Events[] = {
///       {"g_awards_open", "placement awards_count"},
///       {"awards_toast_show", "error"},
///   };
///   constexpr services::AnalyticsEvents Analytics{Events, "2.2.0"};
///   Analytics.Send("g_awards_open", {placement, count});
class AnalyticsEvents {
public:
    /// The version is sent with each event as its last parameter, "module_ver". Without a version there is no
    /// such parameter.
    constexpr explicit AnalyticsEvents(std::span<const AnalyticsEvent> events, std::string_view version = {})
        : _events(events), _version(version) {}

    /// Sends an event. A parameter of the table gets its value from `facts` if its name is there, or else the
    /// next one of `values`. The `*` stands for those of `more` that the table doesn't name. Throws if the
    /// event isn't in the table, or if there are too many or too few `values`.
    void Send(std::string_view event,
        std::initializer_list<platform::EventValue> values = {},
        const platform::EventParams& facts = {},
        const platform::EventParams& more = {}) const;

private:
    std::span<const AnalyticsEvent> _events;
    std::string_view _version;
};

}  // namespace services
