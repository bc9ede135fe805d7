#pragma once

#include "engine/run/Routine.h"
#include "events/core/life/EventType.h"
#include "events/core/ui/EventPopups.h"

namespace events {

class LiveEvent;

/// Opens an event's screen as soon as all its packages are there. Until then the player sees the loading
/// screen; whatever fails ends in one popup.
class ScreenOpener final : public engine::Tracked {
public:
    bool Open(LiveEvent& event, const ScreenRequest& request);

private:
    bool Wait(LiveEvent& event, const ScreenRequest& request);
    engine::Routine Follow();

    engine::Ref<LiveEvent> _event;  // the one that the player waits for
    ScreenRequest _request;
    engine::RoutineHandle _waiting;
};

}  // namespace events
