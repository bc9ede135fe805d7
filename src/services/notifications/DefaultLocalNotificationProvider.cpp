#include "services/notifications/DefaultLocalNotificationProvider.h"

#include "core/localization/LocalizationController.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "gameplay/records/UserProfileManager.h"
#include "services/notifications/LocalNotificationScheduler.h"

#include <array>

namespace services {

namespace {

using engine::Date;
using engine::Duration;

enum class Since { SessionEnd, SessionStart };

struct Reminder {
    Duration Delay;
    Since From;
    // A reminder has three or four texts, which take turns. These are the numbers in their keys; with three
    // texts the last number is 0.
    std::array<int, 4> Messages;
};

constexpr Reminder Reminders[] = {
    {Duration::Hours(3), Since::SessionEnd, {1, 2, 3, 4}},
    {Duration::Days(1), Since::SessionStart, {5, 6, 7}},
    {Duration::Days(2), Since::SessionStart, {8, 9, 10, 11}},
    {Duration::Days(4), Since::SessionStart, {9, 10, 11, 8}},
    {Duration::Days(6), Since::SessionStart, {10, 11, 8, 9}},
    {Duration::Days(9), Since::SessionStart, {12, 13, 14}},
    {Duration::Days(12), Since::SessionStart, {13, 14, 12}},
    {Duration::Days(15), Since::SessionStart, {14, 12, 13}},
    {Duration::Days(18), Since::SessionStart, {12, 13, 14}},
    {Duration::Days(21), Since::SessionStart, {13, 14, 12}},
};
constexpr int FirstHour = 10, LastHour = 21;
constexpr Duration UsualTime = Duration::Minutes(18 * 60 + 58);

/// Moves the time of a reminder from the night to a better hour. None: the reminder is left out, because it
/// only makes sense soon after the player left.
std::optional<Date> AtAGoodHour(Date time, Since from) {
    if (time.Hour() >= FirstHour && time.Hour() <= LastHour) return time;
    if (from == Since::SessionEnd) return std::nullopt;
    return time.Midnight().AddDays(time.Hour() > LastHour ? 1 : 0) + UsualTime;
}

}  // namespace

DefaultLocalNotificationProvider::DefaultLocalNotificationProvider(LocalNotificationScheduler& scheduler,
    const core::LocalizationController& texts,
    const gameplay::UserProfileManager& user)
    : _scheduler(scheduler), _texts(texts), _user(user) {
    scheduler.Add(*this);
}

DefaultLocalNotificationProvider::~DefaultLocalNotificationProvider() {
    _scheduler.Remove(*this);
}

std::vector<LocalNotificationData> DefaultLocalNotificationProvider::GetNotifications() {
    const Date now = engine::Clock().Now();
    if (!_sessionStart) _sessionStart = now;
    const int turn = _user.NotificationIndex();
    std::vector<LocalNotificationData> notifications;
    for (const Reminder& reminder : Reminders) {
        const Date from = reminder.From == Since::SessionEnd ? now : *_sessionStart;
        const auto time = AtAGoodHour(from + reminder.Delay, reminder.From);
        if (!time || *time < now) continue;
        const int position = turn % (reminder.Messages.back() ? 4 : 3);
        const int message = reminder.Messages[position];
        const auto text = [&](const char* key) { return _texts.GetValueByKey(engine::Format(key, message)); };
        LocalNotificationData data{.Title = text("notification_{0}_title"),
            .Body = text("notification_{0}_body"),
            .TimeToShow = *time};
        if (!data.Title.empty() && !data.Body.empty()) notifications.push_back(std::move(data));
    }
    return notifications;
}

}  // namespace services
