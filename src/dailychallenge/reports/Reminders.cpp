#include "dailychallenge/reports/Reminders.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/base/Clock.h"

namespace dailychallenge {

namespace {

/// The time for a reminder: unchanged from 10:00 to 22:00, otherwise in the evening.
engine::Date KindTime(engine::Date time) {
    constexpr int earliest = 10, latest = 22;
    if (time.Hour() >= earliest && time.Hour() < latest) return time;
    constexpr auto evening = engine::Duration::Minutes(18 * 60 + 58);
    return time.Midnight() + evening +
           engine::Duration{time.TimeOfDay().Ticks % (60 * engine::Duration::PerSecond)};
}

}  // namespace

std::vector<services::LocalNotificationData> Reminders::GetNotifications() {
    constexpr int days = 7;
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    std::vector<services::LocalNotificationData> reminders;
    for (int day = 1; day <= days; ++day) {
        reminders.push_back({.Priority = services::NotificationPriority::DailyChallenges,
            .Title = texts.GetValueByKey("dc_notification_title"_text),
            .Body = texts.GetValueByKey("dc_notification_body"_text),
            .LargeIcon = "default_icon",
            .TimeToShow = KindTime(engine::Clock().Now().AddDays(day))});
    }
    return reminders;
}

}  // namespace dailychallenge
