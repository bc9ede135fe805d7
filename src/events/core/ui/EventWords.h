#pragma once

#include "events/core/ui/EventColorNames.h"

#include <span>
#include <string_view>

namespace events {

/// What a popup says, and what it is called. Texts are those of the event's kind: of maps, "tutorial_title"
/// is `um_map_simple_tutorial_title`. Only those that begin with "events_" or "common_" are the game's.
struct PopupWords {
    std::string_view ScreenId;
    std::string_view LogName = {};  // none: the screen's id
    std::string_view Title = {}, Text = {};
    std::string_view Button = {};
    std::string_view Next = {};  // on that button, as long as more pages follow
    std::string_view SecondButton = {};
    std::string_view TimeIsUp = {};          // beside the clock
    std::span<const ColorName> Colors = {};  // beside those of all popups
};

/// What a kind of events says where all kinds look alike. What no kind says in its own way stands where it is
/// shown, in EventPopups.cpp.
struct EventWords {
    PopupWords Tutorial;
    PopupWords Won, Over;                 // all levels are; the time is up
    PopupWords Award = {}, Gift = {};     // what a level brought. None: this kind tells it on its screen
    std::string_view GiftBeforeEnd = {};  // in place of the gift's text until all levels are won
    /// The card after a level that invites into the event.
    struct Invitation {
        std::string_view Text = "promo_widget_text", Button = "to_event";
        bool IsPictureMirrored = false;  // in languages that are read from the right
    } Card = {};
};

/// What reminds the player of a running event, and when. The texts are those of its kind, too: "start" stands
/// for `um_map_simple_notiffication_start_title` and `…_body`.
struct KindReminders {
    std::string_view Start = {}, SecondDay = {};                   // none: no call
    std::string_view FiveLeft = {}, ThreeLeft = {}, LastDay = {};  // days
    int Hour = 18, Minute = 58;                                    // of all but the first one
    bool LastDayNeedsProgress = true;
    bool CountsWholeDays = false;  // "three days left" is never less than three days
    double LastDayFrom = 0;        // of events that last longer than so many days
    double OthersFrom = 0;         // of events that last at least so many days
};

}  // namespace events
