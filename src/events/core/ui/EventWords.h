#pragma once

#include "events/core/ui/EventColorNames.h"

#include <span>
#include <string_view>

namespace events {

/// The texts of a popup, and its names. Most texts belong to the event's kind: for maps, "tutorial_title"
/// means `um_map_simple_tutorial_title`. Only those that begin with "events_" or "common_" belong to the
/// game.
struct PopupWords {
    std::string_view ScreenId;
    std::string_view LogName = {};  // the popup's name in analytics; none: the screen's id
    std::string_view Title = {}, Text = {};
    std::string_view Button = {};
    std::string_view Next = {};  // the text of `Button` on all pages but the last one
    std::string_view SecondButton = {};
    std::string_view TimeIsUp = {};  // the text in place of the countdown, when the event's time is over
    std::span<const ColorName> Colors = {};  // the popup's own colors, added to the colors of all popups
};

/// The texts that differ between kinds of events. Texts that are the same for all kinds are in
/// EventPopups.cpp.
struct EventWords {
    PopupWords Tutorial;
    PopupWords Won, Over;                 // all levels are won; the time is over
    PopupWords Gift = {};                 // what a level gave. None: the event's screen shows it
    std::string_view GiftBeforeEnd = {};  // in place of the gift's `Text` until all levels are won
    /// The card after a level that invites the player to the event.
    struct Invitation {
        std::string_view Text = "promo_widget_text", Button = "to_event";
        bool IsPictureMirrored = false;  // in languages that are written from right to left
    } Card = {};
};

/// Reminders of a running event. The texts belong to its kind, too: "start" means
/// `um_map_simple_notiffication_start_title` and `…_body`.
struct KindReminders {
    std::string_view Start = {}, SecondDay = {};  // none: no reminder
    /// The reminders when five and three days are left, and on the last day.
    std::string_view FiveLeft = {}, ThreeLeft = {}, LastDay = {};
    int Hour = 18, Minute = 58;  // the time of day of all reminders but the first
    bool LastDayNeedsProgress = true;
    bool CountsWholeDays = false;  // "three days left" only if three whole days are left
    double LastDayFrom = 0;  // the reminder `LastDay` is only for events that are longer than this many days
    double OthersFrom = 0;   // all other reminders are only for events with at least this many days
};

}  // namespace events
