#pragma once

#include "events/core/life/EventType.h"

namespace events {

class LiveEvent;

/// The interface through which live events open and close their windows and banners.
class IEventScreens {
public:
    virtual ~IEventScreens() = default;

    /// Opens an event's screen from anywhere: banner, card, reminder, deeplink, or the end of a level. If it
    /// isn't ready, a loading screen opens first, or a popup that says why. Returns false if nothing opened.
    virtual bool OpenScreen(LiveEvent& event, const ScreenRequest& request) = 0;
    /// The event has ended: closes its windows. If the player was on its screen, the menu opens.
    virtual void Close(LiveEvent& event) = 0;
    /// Closes the event's popup, because its text is no longer true.
    virtual void ClosePopup(LiveEvent& event) = 0;
    /// An event has a popup to show. It opens now if nothing else is open.
    virtual void RequestPopup() = 0;
};

}  // namespace events
