#include "screens/rateus/RateUsUiAdapter.h"

#include "core/container/ProjectContext.h"
#include "screens/rateus/FeedbackWindow.h"
#include "screens/rateus/RateUsFilteredWindow.h"
#include "screens/rateus/RateUsWindow.h"

namespace screens {

namespace {
ui::IWindowsManager& RatingWindows() {
    return *core::ProjectContext::GetInstance<ui::IWindowsManager>();
}
}  // namespace

void RateUsUiAdapter::OpenRateWindow(services::RateUsAnalytics::Placement placement) {
    RatingWindows().Open<RateUsWindowController>(placement, {.IsPopup = true});
}

void RateUsUiAdapter::OpenFilteredRateWindow(
    services::RateUsAnalytics::Placement placement, services::RateUsNoButtonMode no) {
    RatingWindows().Open<RateUsFilteredWindowController>({placement, no}, {.IsPopup = true});
}

void RateUsUiAdapter::OpenFeedbackWindow() {
    RatingWindows().Open<FeedbackWindowController>({.IsPopup = true});
}

void RateUsUiAdapter::ClosePopup() {
    RatingWindows().Close<RateUsWindowController>();
}

}  // namespace screens
