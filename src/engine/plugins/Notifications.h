#pragma once

#include "engine/base/Date.h"
#include "engine/base/Ref.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct NotificationChannel {
    std::string Id;
    std::string Name;
    std::string Description;
    int Importance = 3;
    bool HasBadge = true;
};

struct Notification {
    std::string Title;
    std::string Text;
    std::string SmallIcon;
    std::string LargeIcon;
    std::string Intent = {};  // a text that the device hands back when the player taps the notification
    Date At;                  // when the device shows it, in local time
    int Number = 1;
};

/// Notifications that the device will show later, even if the game doesn't run. A desktop stores them in
/// `notifications.json`, beside the game's files, and shows those that are due while the game is in the
/// background.
class NotificationCenter : public Tracked {
public:
    void Channel(NotificationChannel channel);
    /// Plans a notification. Returns its id for `Cancel`. Throws if the channel isn't registered.
    int Send(std::string_view channel, Notification notification);
    void Cancel(int id);
    void CancelAll();
    /// Asks the player for permission. The answer comes in a later frame.
    void RequestPermission(std::function<void(bool)> answer);

    struct Scheduled {
        int Id = 0;
        std::string Channel;
        engine::Notification What;
    };
    const std::vector<Scheduled>& Waiting();
    std::vector<Notification> TakeDue();  // also writes them into the log
    double SecondsToNext();               // infinite if none is planned

    bool IsAllowed = true;  // the player's answer to `RequestPermission`

private:
    void Load();
    void Save() const;

    std::map<std::string, NotificationChannel, std::less<>> _channels;
    std::vector<Scheduled> _waiting;
    int _lastId = 0;
    bool _isLoaded = false;
};

NotificationCenter& Notifications();

}  // namespace engine
