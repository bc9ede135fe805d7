#pragma once

#include "services/rateus/RateUsAnalytics.h"
#include "services/rateus/RateUsConfig.h"

namespace services {

/// The game's own windows for a rating. Each opens as a popup over the present window.
class IRateUsUiAdapter {
public:
    virtual ~IRateUsUiAdapter() = default;
    /// Asks for a rating, now or later.
    virtual void OpenRateWindow(RateUsAnalytics::Placement placement) = 0;
    /// Asks whether the player likes the game. Players who do are asked for a rating, the others what could
    /// be better.
    virtual void OpenFilteredRateWindow(RateUsAnalytics::Placement placement, RateUsNoButtonMode no) = 0;
    virtual void OpenFeedbackWindow() = 0;
    /// Closes the window of `OpenRateWindow` if it is open.
    virtual void ClosePopup() = 0;
};

}  // namespace services
