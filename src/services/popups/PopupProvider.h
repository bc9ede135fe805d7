#pragma once

#include "engine/base/Event.h"

#include <functional>

namespace services {

/// The screens on which popups open by themselves.
enum class PopupPlace { MainScreen, WinScreen };

/// The popups of one feature that open by themselves. Each function opens a waiting popup and returns true,
/// or returns false if there is none. The game decides when to call it.
struct PopupProvider {
    /// Raised when a popup may be waiting. If the screen is free, the popup opens at once.
    engine::Event<>& Changed;
    /// An invitation to something new. It only opens in the menu, after the feature's news.
    std::function<bool()> Invite = {};
    /// News about the player, such as a medal.
    std::function<bool(PopupPlace)> TellNews = {};
    /// The feature with the smallest number is asked first. Tournaments have 2, live events 3.
    int Turn = 10;
};

}  // namespace services
