#pragma once

#include "services/notifications/LocalNotifications.h"

namespace dailychallenge {

/// Tells of the next seven days' levels, at the hour at which the player left.
class Reminders final : public services::ILocalNotificationProvider {
public:
    std::vector<services::LocalNotificationData> GetNotifications() override;
};

}  // namespace dailychallenge
