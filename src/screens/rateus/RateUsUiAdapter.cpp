#include "screens/rateus/RateUsUiAdapter.h"

#include "core/container/ProjectContext.h"
#include "screens/rateus/FeedbackWindow.h"
#include "screens/rateus/RateUsFilteredWindow.h"
#include "screens/rateus/RateUsWindow.h"

namespace screens {

namespace {
ui::IWindowsManager& Windows() {
    return *core::ProjectContext::GetInstance<ui::IWindowsManager>();
}
}  // namespace

void RateUsUiAdapter::OpenRateWindow(services::RateUsAnalytics::Placement placement) {
    Windows().Open<RateUsWindowController>(placement, {.IsPopup = true});
}

void RateUsUiAdapter::OpenFilteredRateWindow(
    services::RateUsAnalytics::Placement placement, services::RateUsNoButtonMode no) {
    Windows().Open<RateUsFilteredWindowController>({placement, no}, {.IsPopup = true});
}

void RateUsUiAdapter::OpenFeedbackWindow() {
    Windows().Open<FeedbackWindowController>({.IsPopup = true});
}

}  // namespace screens
