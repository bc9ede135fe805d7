#pragma once

#include "engine/base/Event.h"

#include <functional>

namespace services {

/// The screens on which popups open by themselves.
enum class PopupPlace { MainScreen, WinScreen };

/// The popups of one feature that open by themselves. The game decides when.
struct PopupProvider {
    /// Raised when a popup may be waiting. If the screen is free, the popup opens at once.
    engine::Event<>& Changed;
    /// Opens a waiting popup and returns true, or returns false if there is none for this screen.
    std::function<bool(PopupPlace)> Show;
    /// The feature with the smallest number is asked first. Tournaments have 2, live events 3.
    int Turn = 10;
};

}  // namespace services
