#include "services/analytics/ScreenTracker.h"

#include "platform/analytics/QuellMoorAnalytics.h"
#include "services/Constants.h"
#include "ui/windows/WindowsManager.h"

#include <algorithm>

namespace services {

namespace {

constexpr std::size_t MaxBreadcrumbs = 5;

/// Screens that are reported when they open, or that have another name in analytics.
struct TrackedWindow {
    std::string_view ScreenId;
    std::string_view AnalyticsId;
    bool SendEvent = true;
};
constexpr TrackedWindow TrackedWindows[] = {
    {"main_screen", "main_screen"},
    {"are_you_sure_popup", "are_you_sure_popup"},
    {"win_screen", "win_screen"},
    {"rewarded_popup", "second_chance_popup"},
    {"me", "me"},
    {"awards", "awards"},
    {"dc_calendar", "daily_screen", false},
    {"options", "options"},
};

// Popups with a short question, which don't count as a screen.
constexpr std::string_view NeverRecorded[] = {
    Constants::ScreenId::RestartPopup, Constants::ScreenId::SelectDifficulty};

}  // namespace

ScreenTracker::ScreenTracker() {
    ui::WindowsManager::Static().OpenWindow.Add(*this,
        [this](ui::IWindowController& window, ui::IWindowsManager&) { TrackWindowOpen(window.ScreenId()); });
}

void ScreenTracker::TrackWindowOpen(std::string_view screenId) {
    const auto* tracked = std::ranges::find_if(
        TrackedWindows, [&](const TrackedWindow& window) { return window.ScreenId == screenId; });
    if (tracked != std::end(TrackedWindows)) {
        screenId = tracked->AnalyticsId;
        if (tracked->SendEvent) {
            auto event = platform::QuellMoorAnalytics::Create("g_screen").AddParam("screen", screenId);
            if (!_breadcrumbs.empty()) event.AddParam("placement", _breadcrumbs.back());
            event.Send();
        }
    }
    if (std::ranges::find(NeverRecorded, screenId) != std::end(NeverRecorded)) return;
    if (_breadcrumbs.size() == MaxBreadcrumbs) _breadcrumbs.pop_front();
    _breadcrumbs.emplace_back(screenId);
}

std::optional<std::string> ScreenTracker::FindLast(std::initializer_list<std::string_view> screens) const {
    const auto found = std::find_if(_breadcrumbs.rbegin(), _breadcrumbs.rend(), [&](const std::string& seen) {
        return std::ranges::find(screens, seen) != screens.end();
    });
    return found == _breadcrumbs.rend() ? std::nullopt : std::optional(*found);
}

}  // namespace services
