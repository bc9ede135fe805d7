#pragma once

#include "events/core/life/EventProgress.h"
#include "events/core/reports/EventsCoreAnalytics.h"

namespace events {

class LiveEvent;

/// Sends the report `lo_state`: the event has reached this state.
void ReportState(const LiveEvent& event, EventState state);
/// A text for reports about an event that hasn't opened yet: which packages are downloaded, and whether the
/// start conditions are met. For kinds with `IsReportedAsSeen`, it says what is still missing.
std::string WaitMessage(const LiveEvent& event);
/// Sends the report `lo_finish`: the event has ended, with the reason.
void ReportFinish(const LiveEvent& event);
/// Reports that the event's package lacks colors for a screen. `what` says which.
void ReportMissingColors(const LiveEvent& event, const std::string& what);

/// Sends the report `lo_level_start`, `…_finish` or `…_lose` about a level that counts for the event.
void ReportLevel(const LiveEvent& event,
    LevelMoment moment,
    const EventPlayRequest& level,
    std::uint32_t stage,
    std::uint32_t seconds,
    const platform::EventParams& more = {});

/// Sends the report `lo_widget`: a card is shown. Its type is "promo", "progress" or, over the board,
/// "dynamic_progress"; `place` is its position among the cards. With an action, sends `lo_widget_action`: the
/// card's button was tapped.
void ReportCard(const LiveEvent& event, std::string_view type, int place, std::string_view action = {});

}  // namespace events
