#include "events/preparation/points/BoardMessage.h"

#include "banners/cards/GameCard.h"
#include "events/core/life/LiveEvent.h"
#include "events/core/reports/EventReports.h"

#include <string>
#include <utility>

namespace events::preparation {

void TellOnBoard(const LiveEvent& event,
    const FieldLook& look,
    const PassedStep& step,
    int steps,
    std::function<void()> onDone) {
    const auto count = [steps](int points, int target, int items) -> banners::GameCardData::Count {
        return {.Title = {"um_holiday_widget_subtitle_score_points"_text,
                    {std::to_string(points), std::to_string(target)}},
            .Line = {"um_holiday_widget_description_score_points"_text,
                {std::to_string(items), std::to_string(steps)}},
            .Progress = points == target ? 1.0f : 0.0f};
    };
    auto next = count(0, step.NextTarget, step.Items + 1);
    if (step.NextTarget == 0) next.Title = {"um_holiday_widget_completed"_text};
    banners::GameCard::Show(
        {.Feature = event.Content().Feature(),
            .Icon = look.Gift,
            .Message = {"um_holiday_widget_message_title"_text},
            .Line = {"um_holiday_widget_message_text"_text, {std::to_string(step.Target)}},
            .Before = count(step.Target, step.Target, step.Items),
            .After = next},
        std::move(onDone));
    ReportCard(event, "dynamic_progress", 0);
}

}  // namespace events::preparation
