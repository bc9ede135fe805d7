#pragma once

#include "engine/base/Event.h"
#include "services/notifications/LocalNotifications.h"

#include <vector>

namespace gameplay {
class UserProfileManager;
}
namespace platform {
class IQuellUtils;
}

namespace services {

/// Plans all reminders when the player leaves the game, and cancels them when the player returns. If the
/// player doesn't allow reminders, nothing is planned.
class LocalNotificationScheduler final : public engine::Tracked {
public:
    LocalNotificationScheduler(platform::IQuellUtils& utils, gameplay::UserProfileManager& user)
        : _utils(utils), _user(user) {}

    /// A provider must be removed before it is destroyed.
    void Add(ILocalNotificationProvider& provider) { _providers.push_back(&provider); }
    bool Remove(ILocalNotificationProvider& provider);  // returns whether it was in the list

    void RequestPermissions();

private:
    void OnPermission(bool isGranted);
    void OnFocus(bool hasFocus);
    void Schedule();

    platform::IQuellUtils& _utils;
    gameplay::UserProfileManager& _user;
    std::vector<ILocalNotificationProvider*> _providers;
    bool _isEnabled = false;
};

}  // namespace services
