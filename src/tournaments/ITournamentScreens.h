#pragma once

#include "tournaments/state/StandingsState.h"

#include <string>

namespace tournaments {

/// The windows as the facade sees them: it knows what is to be shown and when, they show it.
class ITournamentScreens {
public:
    virtual ~ITournamentScreens() = default;

    /// Its moment has come. False: nothing could be shown, and it goes on waiting. What became of it, the
    /// screens tell by `PopupShown` and `PopupClosed`.
    virtual bool ShowPopup(const PopupState& popup) = 0;

    /// Calibration, standings or the result: what the player should see now. `from` is for the log: the
    /// screen they came from, or "deeplink". False: nothing was opened.
    virtual bool Open(const std::string& from) = 0;
    /// Calibration or standings are open.
    virtual bool IsOpen() const = 0;
};

}  // namespace tournaments
