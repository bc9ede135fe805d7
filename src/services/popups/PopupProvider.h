#pragma once

#include "engine/base/Event.h"

#include <functional>

namespace services {

/// The screens on which popups come by themselves.
enum class PopupPlace { MainScreen, WinScreen };

/// The popups of one feature that come by themselves. Each function shows one that waits, if any does, and
/// tells whether it did; when it is called is the game's business.
struct PopupProvider {
    /// Something may wait now: who has a moment is shown it at once.
    engine::Event<>& Changed;
    /// To something new: in the menu, in a visit in which no other popup has come.
    std::function<bool()> Invite = {};
    /// Of the player's own, such as a medal: at the next free moment, before all invitations.
    std::function<bool(PopupPlace)> TellNews = {};
    /// The smallest is asked first: tournaments have 2, live events 3.
    int Turn = 10;
};

}  // namespace services
