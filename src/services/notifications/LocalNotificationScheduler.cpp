#include "services/notifications/LocalNotificationScheduler.h"

#include "engine/base/Guarded.h"
#include "engine/device/Device.h"
#include "engine/plugins/Notifications.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/native/IQuellUtils.h"

#include <map>
#include <utility>

namespace services {

namespace {

constexpr const char* ProductName = "Fletchwork";
constexpr const char* SmallIcon = "icon_0";

/// Keeps one reminder for each second: the one with the highest priority, and the first among equals.
using Plan = std::map<std::int64_t, LocalNotificationData>;

void AddTo(Plan& plan, LocalNotificationData reminder) {
    const std::int64_t second = reminder.TimeToShow.Ticks() / engine::Duration::PerSecond;
    const auto [entry, isNew] = plan.try_emplace(second, reminder);
    if (!isNew && entry->second.Priority < reminder.Priority) entry->second = std::move(reminder);
}

}  // namespace

bool LocalNotificationScheduler::Remove(ILocalNotificationProvider& provider) {
    return std::erase(_providers, &provider) > 0;
}

void LocalNotificationScheduler::RequestPermissions() {
    _utils.RequestForNotificationsResult.RemoveAll(*this);
    _utils.RequestForNotificationsResult.Add(*this, &LocalNotificationScheduler::OnPermission);
    _utils.RequestPermissionForNotifications();
}

void LocalNotificationScheduler::OnPermission(bool isGranted) {
    _utils.RequestForNotificationsResult.RemoveAll(*this);
    if (!isGranted || std::exchange(_isEnabled, true)) return;
    auto& notifications = engine::Notifications();
    notifications.Channel(
        {.Id = engine::Device().PackageId(), .Name = ProductName, .Description = ProductName});
    notifications.CancelAll();
    engine::Device().Focus.Add(*this, &LocalNotificationScheduler::OnFocus);
}

void LocalNotificationScheduler::OnFocus(bool hasFocus) {
    engine::Notifications().CancelAll();
    if (!hasFocus) Schedule();
}

void LocalNotificationScheduler::Schedule() {
    Plan plan;
    for (ILocalNotificationProvider* provider : _providers) {
        // If one feature fails, the reminders of the others are still planned.
        engine::Guarded("reminders", [&] {
            for (auto& reminder : provider->GetNotifications()) AddTo(plan, std::move(reminder));
        });
    }
    for (const auto& [second, reminder] : plan) {
        engine::Notifications().Send(engine::Device().PackageId(),
            {.Title = reminder.Title,
                .Text = reminder.Body,
                .SmallIcon = SmallIcon,
                .LargeIcon = reminder.LargeIcon,
                .Intent = reminder.Intent,
                .At = reminder.TimeToShow});
    }
    _user.SetNotificationIndex(static_cast<std::uint8_t>(_user.NotificationIndex() + 1));
}

}  // namespace services
