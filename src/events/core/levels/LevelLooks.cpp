#include "events/core/levels/LevelLooks.h"

#include "engine/data/ValueText.h"
#include "events/core/life/LiveEvent.h"
#include "events/core/reports/EventReports.h"

#include <string>
#include <string_view>
#include <vector>

namespace events {

namespace {

/// A color of an event for the game's win screen. `Event` is the event's key without its prefixes, `Game` is
/// the game's color that it replaces, `LogName` is its name in reports.
struct WinColor {
    std::string_view Event, Game = {}, LogName = Event;
};
constexpr WinColor WinColors[] = {
    {"gradient_top", "quellkit_winscreen_background_top"},
    {"gradient_center", "quellkit_winscreen_background_middle"},
    {"gradient_bottom", "quellkit_winscreen_background_bottom"},
    {"overlay_top", "quellkit_winscreen_overlay_top"},
    {"overlay_bottom"},  // for win screens with a second overlay
    {"shadow", "quellkit_winscreen_button_primary_shadow"},
    {"button", "quellkit_winscreen_button_primary_background", "button_fill"},
};

std::string KeyOf(const EventTypeInfo& kind, const WinColor& color) {
    return std::string(kind.ColorPrefix).append(kind.WinColors).append(color.Event);
}

void ReportMissing(const LiveEvent& event, const std::vector<WinColor>& missing) {
    std::string keys;
    for (const WinColor& color : missing) keys += KeyOf(event.Info(), color) + ",";
    ReportMissingColors(event,
        event.Info().IsReportedAsSeen
            ? keys
            : "win screen. has no values for: " + engine::Join(missing, ",", &WinColor::LogName));
}

}  // namespace

std::shared_ptr<const core::FeatureContent> WinScreenLook(const LiveEvent& event) {
    if (!event.CanShowFullUi()) return nullptr;
    auto content = std::make_shared<core::FeatureContent>(*event.Content().Feature());
    std::vector<WinColor> missing;
    for (const WinColor& color : WinColors) {
        const std::string key = KeyOf(event.Info(), color);
        if (!content->Colors.contains(key)) missing.push_back(color);
        if (!color.Game.empty()) content->ColorNames[std::string(color.Game)] = key;
    }
    if (missing.empty()) return content;
    ReportMissing(event, missing);
    return nullptr;
}

std::vector<std::string> WinScreenColors(const EventTypeInfo& kind) {
    std::vector<std::string> keys;
    for (const WinColor& color : WinColors) keys.push_back(KeyOf(kind, color));
    return keys;
}

std::vector<std::string> ColorsFor(const EventTypeInfo& kind) {
    std::vector<std::string> keys = WinScreenColors(kind);
    for (const auto name : {PromoGroundTop, PromoGroundBottom, PromoButtonShadow})
        keys.push_back(std::string(kind.ColorPrefix).append(name));
    return keys;
}

}  // namespace events
