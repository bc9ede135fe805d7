#include "events/core/reports/CardReports.h"

#include "events/core/life/LiveEvent.h"

#include <string>

namespace events {

namespace {

EventsCoreAnalytics::More Facts(const LiveEvent& event, std::string_view type, int place) {
    const CardReport report = event.Progress().ReportOnCard();
    EventsCoreAnalytics::More facts;
    facts.insert(facts.end(),
        {{"position", std::to_string(place)},
            {"progress", report.Progress},
            {"segment_id", event.Segment()},
            {"stage", event.Progress().Position().Stage},
            {"state", report.State},
            {"type", type}});
    return facts;
}

}  // namespace

void ReportCard(const LiveEvent& event, std::string_view type, int place) {
    EventsCoreAnalytics::WidgetShow(event.Meta(), Facts(event, type, place));
}

void ReportCardTap(const LiveEvent& event, std::string_view type, int place) {
    EventsCoreAnalytics::WidgetAction(event.Meta(), "open", Facts(event, type, place));
}

}  // namespace events
