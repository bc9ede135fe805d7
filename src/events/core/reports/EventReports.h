#pragma once

#include "events/core/life/EventProgress.h"
#include "events/core/reports/EventsCoreAnalytics.h"

namespace events {

class LiveEvent;

/// `lo_state`: an event has come so far.
void ReportState(const LiveEvent& event, EventState state);
/// The same of one that waits, and for what. The answer is that; kinds that tell what is missing tell it
/// once: `told` is what they said last.
std::string ReportWait(const LiveEvent& event, const std::string& told);
/// `lo_finish`: it is over, and why.
void ReportFinish(const LiveEvent& event);

/// `lo_level_start`, `…_finish`, `…_lose`: how it goes with a level that counts for the event.
void ReportLevel(const LiveEvent& event,
    LevelMoment moment,
    const EventPlayRequest& level,
    std::uint32_t stage,
    std::uint32_t seconds,
    const platform::EventParams& more = {});

/// `lo_widget`: a card of that type is seen, at that place among the others: "promo", "progress" or, over the
/// board, "dynamic_progress". With an action, `lo_widget_action`: its button has been tapped.
void ReportCard(const LiveEvent& event, std::string_view type, int place, std::string_view action = {});

}  // namespace events
