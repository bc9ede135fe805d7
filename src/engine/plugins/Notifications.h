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
    Date At;  // local
    int Number = 1;
};

/// Reminders that the device shows later, also while the game doesn't run. A desktop keeps them in the file
/// `notifications.json` beside the game's files and writes each into the log when it is due.
class NotificationCenter : public Tracked {
public:
    void Channel(NotificationChannel channel);
    /// Throws for a channel that wasn't registered. The answer is for `Cancel`.
    int Send(std::string_view channel, Notification notification);
    void Cancel(int id);
    void CancelAll();
    /// The player's answer comes in a later frame.
    void RequestPermission(std::function<void(bool)> answer);

    struct Scheduled {
        int Id = 0;
        std::string Channel;
        engine::Notification What;
    };
    const std::vector<Scheduled>& Waiting();
    void ShowDue();
    double SecondsToNext();  // infinite when none waits

    bool IsAllowed = true;  // what the player answers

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
