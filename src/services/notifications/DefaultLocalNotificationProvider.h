#pragma once

#include "services/notifications/LocalNotifications.h"

#include <optional>

namespace core {
class LocalizationController;
}
namespace gameplay {
class UserProfileManager;
}

namespace services {

class LocalNotificationScheduler;

/// The game's own reminders, from a few hours to three weeks after the player left. Their texts take turns.
/// None comes between ten in the evening and ten in the morning.
class DefaultLocalNotificationProvider final : public ILocalNotificationProvider {
public:
    DefaultLocalNotificationProvider(LocalNotificationScheduler& scheduler,
        const core::LocalizationController& texts,
        const gameplay::UserProfileManager& user);
    ~DefaultLocalNotificationProvider() override;

    std::vector<LocalNotificationData> GetNotifications() override;

private:
    LocalNotificationScheduler& _scheduler;
    const core::LocalizationController& _texts;
    const gameplay::UserProfileManager& _user;
    std::optional<engine::Date> _sessionStart;  // when the player first left the game after its start
};

}  // namespace services
