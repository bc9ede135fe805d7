#include "events/core/reports/CardReports.h"

#include "engine/data/ValueText.h"
#include "events/core/life/LiveEvent.h"

#include <algorithm>
#include <string>

namespace events {

void ReportCard(const LiveEvent& event, std::string_view type, int place, std::string_view action) {
    const auto [state, progress, stage] = event.Progress().ReportOnCard();
    const platform::EventParams facts = {{"position", std::to_string(place)},
        {"progress", progress},
        {"segment_id", event.Meta().Segment},
        {"stage", stage},
        {"state", state},
        {"type", type}};
    platform::EventParams told;
    std::string_view words = event.Info().CardReport;
    while (!words.empty()) {
        const std::string_view word = engine::TakeUntil(' ', words);
        told.push_back(*std::ranges::find(facts, word, [](const auto& fact) { return fact.first; }));
    }
    if (action.empty()) return event.Meta().Send("lo_widget", {}, told);
    event.Meta().Send("lo_widget_action", {action}, told);
}

}  // namespace events
