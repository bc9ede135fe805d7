#pragma once

#include "events/core/reports/EventsCoreAnalytics.h"

#include <string>

namespace events {

class LiveEvent;

/// `lo_state`: an event has come so far.
void ReportState(const LiveEvent& event, EventState state);
/// The same of one that waits, and for what. The answer is that; kinds that tell what is missing tell it
/// once: `told` is what they said last.
std::string ReportWait(const LiveEvent& event, const std::string& told);
/// `lo_finish`: it is over, and why.
void ReportFinish(const LiveEvent& event);

}  // namespace events
