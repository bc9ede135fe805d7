#pragma once

#include "engine/base/Event.h"
#include "engine/data/Fields.h"
#include "services/notifications/LocalNotifications.h"

#include <vector>

namespace gameplay {
class UserProfileManager;
}
namespace platform {
class IQuellUtils;
}

namespace services {

struct ReminderSettings {
    void Fields(engine::Visitor& visit) { visit("oneADay", IsOneADay); }

    bool IsOneADay = false;  // else one a second, which only keeps equal ones apart
};

/// Plans all reminders whenever the player leaves the game, and takes them back when the player returns.
/// Nothing is planned unless the player allows it.
class LocalNotificationScheduler final : public engine::Tracked {
public:
    LocalNotificationScheduler(platform::IQuellUtils& utils,
        gameplay::UserProfileManager& user,
        const ReminderSettings& settings = {})
        : _utils(utils), _user(user), _settings(settings) {}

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
    const ReminderSettings _settings;
    std::vector<ILocalNotificationProvider*> _providers;
    bool _isEnabled = false;
};

}  // namespace services
