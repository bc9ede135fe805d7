#include "events/preparation/points/BoardMessage.h"

#include "banners/cards/GameCard.h"
#include "events/core/life/LiveEvent.h"
#include "events/core/reports/EventReports.h"

#include <string>

namespace events::preparation {

void TellOnBoard(const LiveEvent& event, const FieldLook& look, const PassedStep& step, int steps) {
    const banners::CardText next{
        "um_holiday_widget_subtitle_score_points"_text, {"0", std::to_string(step.NextTarget)}};
    banners::GameCard::Show({.Feature = event.Content().Feature(),
        .Icon = look.Gift,
        .Message = {"um_holiday_widget_message_title"_text},
        .Before = {"um_holiday_widget_message_text"_text, {std::to_string(step.Target)}},
        .After = step.NextTarget > 0 ? next : banners::CardText{"um_holiday_widget_completed"_text},
        .Line = {"um_holiday_widget_description_score_points"_text,
            {std::to_string(step.Items + 1), std::to_string(steps)}}});
    ReportCard(event, "dynamic_progress", 0);
}

}  // namespace events::preparation
