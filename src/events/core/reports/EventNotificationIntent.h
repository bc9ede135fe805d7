#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace events {

/// The text that a reminder carries, so that a tap on it can open its event: "events_core:108:12". It names
/// the kind of events, and then the event, or whatever else the kind needs.
struct EventNotificationIntent {
    std::uint32_t EventTypeId = 0;
    std::string Data = {};                      // all that follows the kind, in lower case
    std::optional<std::uint32_t> EventId = {};  // `Data`, if it is the number of an event

    /// Reads the text of a reminder. None: it doesn't belong to a live event.
    static std::optional<EventNotificationIntent> Parse(std::string text);
    static std::string GetIntentString(std::uint32_t eventType, std::string_view data);
    static std::string GetIntentString(std::uint32_t eventType, std::uint32_t eventId) {
        return GetIntentString(eventType, std::to_string(eventId));
    }
};

}  // namespace events
