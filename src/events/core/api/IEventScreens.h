#pragma once

#include "events/core/life/EventType.h"

namespace events {

class LiveEvent;

/// All that players see of events, as the events themselves know it.
class IEventScreens {
public:
    virtual ~IEventScreens() = default;

    /// The one way to an event's screen, for banner, card, reminder, deeplink and the end of a level: the
    /// screen opens, or the loading screen until it can, or a popup that says why not. False: nothing opened.
    virtual bool OpenScreen(LiveEvent& event, const ScreenRequest& request) = 0;
    /// It has ended: what shows it closes, and who was on its screen comes to the menu.
    virtual void Close(LiveEvent& event) = 0;
    /// What its popup says isn't so any more.
    virtual void ClosePopup(LiveEvent& event) = 0;
    /// One has something to tell: now, if the player has a moment.
    virtual void RequestPopup() = 0;
};

}  // namespace events
