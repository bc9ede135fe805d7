#pragma once

#include "engine/base/Date.h"

#include <string>
#include <vector>

namespace services {

/// Only one reminder a day comes (see ReminderSettings): the one with the highest, and the daily level's
/// where there is no other. A new feature chooses a number: `NotificationPriority{6}`.
enum class NotificationPriority { Default = 0, DailyChallenges = 3, EventsCoreDefault = 4, Tournaments = 5 };

/// A reminder that the device shows while the game is closed.
struct LocalNotificationData {
    NotificationPriority Priority = NotificationPriority::Default;
    /// It says the same every day: where one a day may come, any other goes first.
    bool IsEveryDay = false;
    std::string Title;
    std::string Body;
    std::string LargeIcon;    // a picture in the app package; mostly none
    engine::Date TimeToShow;  // local
};

/// A feature that has something to remind the player of. The scheduler asks whenever the player leaves.
class ILocalNotificationProvider {
public:
    virtual ~ILocalNotificationProvider() = default;
    virtual std::vector<LocalNotificationData> GetNotifications() = 0;
};

}  // namespace services
