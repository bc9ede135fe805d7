#pragma once

#include "services/rateus/RateUsAnalytics.h"
#include "services/rateus/RateUsConfig.h"

namespace services {

/// The game's own windows for a rating. Each opens as a popup over the window on top.
class IRateUsUiAdapter {
public:
    virtual ~IRateUsUiAdapter() = default;
    /// Rate it, or later.
    virtual void OpenRateWindow(RateUsAnalytics::Placement placement) = 0;
    /// Stars first: who likes the game is asked to rate it, and the others what could be better.
    virtual void OpenFilteredRateWindow(RateUsAnalytics::Placement placement, RateUsNoButtonMode no) = 0;
    virtual void OpenFeedbackWindow() = 0;
};

}  // namespace services
