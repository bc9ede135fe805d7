#pragma once

#include "core/runtime/Delays.h"
#include "events/core/life/EventType.h"
#include "events/core/ui/EventPopups.h"

namespace events {

class LiveEvent;

/// Opens an event's screen as soon as all its packages are there. Until then the player sees the loading
/// screen; whatever fails ends in one popup.
class ScreenOpener final : public engine::Tracked {
public:
    bool Open(LiveEvent& event, const ScreenRequest& request);
    /// It has ended: nobody waits for it any more.
    void GiveUp(const LiveEvent& event);

private:
    bool Wait(LiveEvent& event, const ScreenRequest& request);
    void Follow();
    void OpenWaited();
    void Fail(EventsAlertPopupType why);
    void StopWaiting();

    engine::Ref<LiveEvent> _event;  // the one that the player waits for
    ScreenRequest _request;
    double _since = 0;
    engine::RoutineHandle _opening;
};

}  // namespace events
