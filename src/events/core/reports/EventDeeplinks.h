#pragma once

#include "services/deeplinks/DeeplinkHandler.h"

#include <cstdint>
#include <optional>

namespace events {

class EventList;
class EventsController;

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
