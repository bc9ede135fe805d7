#pragma once

#include "engine/run/Routine.h"
#include "events/core/life/EventType.h"
#include "events/core/ui/EventPopups.h"

namespace events {

class LiveEvent;

/// Opens an event's screen when all its packages are ready. Until then a loading screen is shown. If
/// something fails, a popup says so.
class ScreenOpener final : public engine::Tracked {
public:
    bool Open(LiveEvent& event, const ScreenRequest& request);

private:
    bool Wait(LiveEvent& event, const ScreenRequest& request);
    engine::Routine Follow();

    engine::Ref<LiveEvent> _event;  // the event that the player is waiting for
    ScreenRequest _request;
    engine::RoutineHandle _waiting;
};

}  // namespace events
