#include "events/core/reports/CardReports.h"

#include "events/core/life/LiveEvent.h"

#include <string>

namespace events {

void ReportCard(const LiveEvent& event, std::string_view type, int place, std::string_view action) {
    const auto [state, progress] = event.Progress().ReportOnCard();
    const std::string position = std::to_string(place);
    const std::uint32_t stage = event.Progress().Position().Stage;
    if (action.empty()) return event.Meta().Send("lo_widget", {position, progress, stage, state, type});
    event.Meta().Send("lo_widget_action", {action, position, progress, stage, state, type});
}

}  // namespace events
