#include "events/core/reports/EventReminders.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "events/core/api/EventsController.h"
#include "events/core/life/EventTime.h"
#include "events/core/reports/EventNotificationIntent.h"

#include <algorithm>
#include <map>
#include <optional>
#include <string>

namespace events {

namespace {

using engine::Date;
using engine::Duration;

/// If two reminders fall on the same day, only the first one in this list is sent.
enum Reason { Start, LastDay, SecondDay, ThreeLeft, FiveLeft };

constexpr std::string_view KindReminders::*WordsByReason[] = {&KindReminders::Start,
    &KindReminders::LastDay,
    &KindReminders::SecondDay,
    &KindReminders::ThreeLeft,
    &KindReminders::FiveLeft};

/// The time for a reminder that is sent today: in one hour, but not before 8:30. None if that is later than
/// 20:58.
std::optional<Date> SoonToday(Date now) {
    const Date today = now.Midnight();
    const Date soon = today + Duration::Minutes((now.Hour() + 1) * 60 + now.Minute());
    const Date time = std::max(soon, today + Duration::Minutes(8 * 60 + 30));
    return time > today + Duration::Minutes(20 * 60 + 58) ? std::nullopt : std::optional(time);
}

std::optional<Date> TimeOf(Reason reason, const LiveEvent& event, Date now) {
    const KindReminders& kind = event.Info().Reminders;
    const Date start = core::FromLocalSeconds(event.Record().StartDate);
    const Date end = core::FromLocalSeconds(event.Record().FinishDate());
    const double days = (end - start).TotalDays();
    const Duration evening = Duration::Minutes(kind.Hour * 60 + kind.Minute);
    const auto eveningBefore = [&](int daysLeft, bool isWhole) {
        const Date time = end.Midnight().AddDays(-daysLeft) + evening;
        return isWhole && time >= end.AddDays(-daysLeft) ? time.AddDays(-1) : time;
    };
    Date time;
    switch (reason) {
    case Start:
        if (event.Has(EventFlag::ScreenShown) || start.Midnight() != now.Midnight()) return std::nullopt;
        return SoonToday(now);
    case LastDay:
        if (days <= kind.LastDayFrom) return std::nullopt;
        if (kind.LastDayNeedsProgress && event.Progress().Position().LevelsWon == 0) return std::nullopt;
        time = eveningBefore(0, true);
        break;
    case SecondDay:
        time = start.Midnight().AddDays(1) + evening;
        break;
    case ThreeLeft:
        time = eveningBefore(3, kind.CountsWholeDays);
        break;
    case FiveLeft:
        time = eveningBefore(5, kind.CountsWholeDays);
        break;
    }
    if (reason != LastDay && days < kind.OthersFrom) return std::nullopt;
    return time > now && time > start && time <= end ? std::optional(time) : std::nullopt;
}

std::string TextOf(const LiveEvent& event, std::string_view name, std::string_view end) {
    const auto& game = *core::ProjectContext::GetInstance<core::LocalizationController>();
    const std::string key =
        std::string(event.Info().TextPrefix).append("notiffication_").append(name).append(end);
    const std::string* text = event.Content().Feature()->FindText(key, game.GetActual());
    return text ? *text : std::string();
}

}  // namespace

std::vector<services::LocalNotificationData> EventReminders::GetNotifications() {
    struct Reminder {
        Reason Why;
        services::LocalNotificationData Data;
    };
    std::map<std::pair<std::uint32_t, Date>, Reminder> days;  // one for each kind of events and day
    const Date now = engine::Clock().Now();
    for (const auto& event : _events.Events()) {
        if (!event || _events.IsHidden(event->Info())) continue;
        const bool isRunning = event->State() == GeneralState::Active && event->CanShowFullUi();
        if (!isRunning || event->Locked()) continue;
        for (const Reason reason : {Start, LastDay, SecondDay, ThreeLeft, FiveLeft}) {
            const std::string_view text = event->Info().Reminders.*WordsByReason[reason];
            const auto time = TimeOf(reason, *event, now);
            if (text.empty() || !time) continue;
            const std::string title = TextOf(*event, text, "_title");
            if (title.empty()) continue;
            Reminder reminder{reason,
                {.Priority = services::NotificationPriority::EventsCoreDefault,
                    .Title = title,
                    .Body = TextOf(*event, text, "_body"),
                    .LargeIcon = "default_icon",
                    .TimeToShow = *time}};
            if (event->Info().OpenFromReminder) {
                reminder.Data.Intent =
                    EventNotificationIntent::GetIntentString(event->Info().Id, event->Id());
            }
            // The last day's reminder takes the place of others on that day, even if it comes the evening
            // before.
            const bool isOnLastDay = reason == LastDay && !event->Info().Reminders.CountsWholeDays;
            const Date date = isOnLastDay ? core::FromLocalSeconds(event->Record().FinishDate()) : *time;
            const auto [day, isFree] = days.try_emplace({event->Info().Id, date.Midnight()}, reminder);
            if (!isFree && reason < day->second.Why) day->second = reminder;
        }
    }
    std::vector<services::LocalNotificationData> reminders;
    for (auto& [day, reminder] : days) reminders.push_back(std::move(reminder.Data));
    return reminders;
}

}  // namespace events
