#pragma once

#include "services/deeplinks/DeeplinkHandler.h"

#include <cstdint>
#include <optional>

namespace events {

class EventList;
class EventsController;

/// What a reminder of the makers opens: "events_core:KIND:ID", both as numbers; without ID, the first event
/// of that kind.
struct EventNotificationIntent {
    std::uint32_t EventTypeId = 0;
    std::optional<std::uint32_t> EventId = {};

    static std::optional<EventNotificationIntent> Parse(std::string_view text);
};

/// Opens an event's screen by an address, such as `fletchwork://map?eventid=12`; without a number, that of
/// the first one of its kind.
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
