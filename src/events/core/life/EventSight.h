#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace events {

class EventList;
class LiveEvent;
struct EventRecord;

/// What an event wants to tell in a popup.
enum class PopupTopic { Promo, Won, Over };

/// What the player has seen of an event, so that nothing is told twice. Banner, popups and screen report it
/// here; all that has to outlast this run is among the event's flags.
class EventSight final {
public:
    EventSight(LiveEvent& event, EventRecord& record, EventList& list)
        : _event(event), _record(record), _list(list) {}

    // ---- Its banner
    void BannerShown(std::string_view bannerType);
    void BannerCovered() { _bannerInSight.reset(); }
    /// Its leaving has been seen, or there was no menu to see it in.
    void BannerHidden();
    void OnSession();  // began anew

    // ---- Its screen
    /// Nobody has seen the tutorial of this kind yet: it comes by itself, once. From then on it counts as
    /// shown, whether it could be opened or not.
    bool TakeFirstVisit();
    void ScreenOpened();
    void ScreenClosed();
    bool IsScreenOpen() const { return _isScreenOpen; }

    // ---- Its popups
    /// In the menu.
    std::optional<PopupTopic> WaitingPopup() const;
    void PopupShown(PopupTopic popup);
    void PopupClosed(PopupTopic popup);
    /// The player is just reading how it ended.
    bool IsEndOpen() const { return _isEndOpen; }

private:
    LiveEvent& _event;
    EventRecord& _record;
    EventList& _list;
    std::optional<std::string> _bannerInSight;  // its type; none: it can't be seen now
    bool _isBannerReported = false;             // in this session
    bool _isScreenOpen = false;
    bool _isEndOpen = false;
};

}  // namespace events
