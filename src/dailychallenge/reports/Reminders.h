#pragma once

#include "services/notifications/LocalNotifications.h"

namespace dailychallenge {

/// Reminds the player of the next seven days' levels, at the time of day at which they last played.
class Reminders final : public services::ILocalNotificationProvider {
public:
    std::vector<services::LocalNotificationData> GetNotifications() override;
};

}  // namespace dailychallenge
