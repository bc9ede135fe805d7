#pragma once

#include <string_view>

namespace events {

class LiveEvent;

/// `lo_widget`: a card of that type is seen, at that place among the others: "promo", "progress" or, over the
/// board, "dynamic_progress". With an action, `lo_widget_action`: its button has been tapped.
void ReportCard(const LiveEvent& event, std::string_view type, int place, std::string_view action = {});

}  // namespace events
