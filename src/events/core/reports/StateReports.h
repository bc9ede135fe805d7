#pragma once

#include "events/core/reports/EventsCoreAnalytics.h"

namespace events {

class LiveEvent;

/// `lo_state`: an event has come so far. One that waits also tells what for.
void ReportState(const LiveEvent& event, EventState state);
/// `lo_finish`: it is over, and why.
void ReportFinish(const LiveEvent& event);

}  // namespace events
