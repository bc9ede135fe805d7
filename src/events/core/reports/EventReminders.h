#pragma once

#include "services/notifications/LocalNotifications.h"

namespace events {

class EventsController;

/// Reminds the player of running events: on the first day, on the second, and when few days are left. Each
/// kind of events has at most one reminder for each day.
class EventReminders final : public services::ILocalNotificationProvider {
public:
    explicit EventReminders(const EventsController& events) : _events(events) {}

    std::vector<services::LocalNotificationData> GetNotifications() override;

private:
    const EventsController& _events;
};

}  // namespace events
