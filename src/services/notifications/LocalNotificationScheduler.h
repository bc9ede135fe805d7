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

/// Plans all reminders whenever the player leaves the game, and takes them back when the player returns.
/// Nothing is planned unless the player allows it.
class LocalNotificationScheduler final : public engine::Tracked {
public:
    LocalNotificationScheduler(platform::IQuellUtils& utils, gameplay::UserProfileManager& user)
        : _utils(utils), _user(user) {}

    /// The provider must be removed before it dies.
    void Add(ILocalNotificationProvider& provider) { _providers.push_back(&provider); }
    bool Remove(ILocalNotificationProvider& provider);  // whether it was there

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
