#pragma once

#include "services/rateus/IRateUsUiAdapter.h"

namespace screens {

/// Opens the windows for a rating over the present window.
class RateUsUiAdapter final : public services::IRateUsUiAdapter {
public:
    void OpenRateWindow(services::RateUsAnalytics::Placement placement) override;
    void OpenFilteredRateWindow(
        services::RateUsAnalytics::Placement placement, services::RateUsNoButtonMode no) override;
    void OpenFeedbackWindow() override;
    void ClosePopup() override;
};

}  // namespace screens
