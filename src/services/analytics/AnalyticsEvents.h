#pragma once

#include "platform/analytics/EventValue.h"

#include <initializer_list>
#include <span>
#include <string_view>

namespace services {

/// An event that a feature reports: its name, and those of its parameters in the order in which they are
/// sent, with blanks between. The last ones may be left out if they end with a question mark; where a `*`
/// stands, whoever sends it may add some of his own.
struct AnalyticsEvent {
    std::string_view Name;
    std::string_view Parameters = {};
};

/// The table of a feature's events, so that nobody has to look for them all over its code:
///
///   constexpr services::AnalyticsEvent Events[] = {
///       {"g_awards_open", "placement awards_count"},
///       {"awards_toast_show", "error"},
///   };
///   constexpr services::AnalyticsEvents Analytics{Events, "2.2.0"};
///   Analytics.Send("g_awards_open", {placement, count});
class AnalyticsEvents {
public:
    /// The version goes with each event as its last parameter, "module_ver"; without any it doesn't.
    constexpr explicit AnalyticsEvents(std::span<const AnalyticsEvent> events, std::string_view version = {})
        : _events(events), _version(version) {}

    /// Throws for an event that isn't in the table, and for too many or too few values. `facts` are known by
    /// name, so no value has to be given for them: each event takes those that it has. `more` goes where the
    /// `*` is, but for what the event has anyway.
    void Send(std::string_view event,
        std::initializer_list<platform::EventValue> values = {},
        const platform::EventParams& facts = {},
        const platform::EventParams& more = {}) const;

private:
    std::span<const AnalyticsEvent> _events;
    std::string_view _version;
};

}  // namespace services
