#pragma once

#include "services/rateus/IRateUsUiAdapter.h"

namespace screens {

/// The windows for a rating open over whatever window the player is in.
class RateUsUiAdapter final : public services::IRateUsUiAdapter {
public:
    void OpenRateWindow(services::RateUsAnalytics::Placement placement) override;
    void OpenFilteredRateWindow(
        services::RateUsAnalytics::Placement placement, services::RateUsNoButtonMode no) override;
    void OpenFeedbackWindow() override;
};

}  // namespace screens
