#pragma once

#include "engine/base/Date.h"

#include <string>
#include <vector>

namespace services {

/// The priority of a reminder. If several are for the same second, only the one with the highest priority
/// comes. A new feature chooses a number: `NotificationPriority{6}`.
enum class NotificationPriority { Default = 0, DailyChallenges = 3, EventsCoreDefault = 4, Tournaments = 5 };

/// A reminder that the device shows while the game is closed.
struct LocalNotificationData {
    NotificationPriority Priority = NotificationPriority::Default;
    std::string Title;
    std::string Body;
    std::string LargeIcon;    // a picture in the app package; usually empty
    engine::Date TimeToShow;  // local time
    std::string Intent = {};  // what a device hands back when the player taps the reminder; usually empty
};

/// A feature that has reminders for the player. The scheduler asks for them when the player leaves.
class ILocalNotificationProvider {
public:
    virtual ~ILocalNotificationProvider() = default;
    virtual std::vector<LocalNotificationData> GetNotifications() = 0;
};

}  // namespace services
