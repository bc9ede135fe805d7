#pragma once

#include "services/deeplinks/DeeplinkHandler.h"

#include <cstdint>
#include <optional>

namespace events {

class EventList;
class EventsController;

/// The event that a reminder from the server opens: "events_core:KIND:ID", both as numbers. Without ID, the
/// first event of this kind.
struct EventNotificationIntent {
    std::uint32_t EventTypeId = 0;
    std::optional<std::uint32_t> EventId = {};

    static std::optional<EventNotificationIntent> Parse(std::string_view text);
};

/// Opens an event's screen from an address, such as `fletchwork://map?eventid=12`. Without a number, it opens
/// the first event of this kind.
class EventDeeplinks final : public services::IDeeplinkController {
public:
    explicit EventDeeplinks(const EventsController& events) : _events(events) {}

    bool TryOpenDeeplink(const std::string& deeplink) override;

private:
    bool TryOpen(
        const EventList& kind, std::optional<std::uint32_t> event, const std::string& deeplink) const;

    const EventsController& _events;
};

}  // namespace events
