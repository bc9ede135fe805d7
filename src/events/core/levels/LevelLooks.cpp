#include "events/core/levels/LevelLooks.h"

#include "events/core/life/LiveEvent.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace events {

namespace {

/// A color of an event that replaces one of the game's. `Game` is the game's key, `Event` the event's key
/// without its prefixes, `LogName` the name in reports. If `Game` is empty, packages may have the color, but
/// nothing uses it.
struct SharedColor {
    std::string_view Game, Event, LogName = Event;
};
constexpr SharedColor WinScreen[] = {
    {"quellkit_winscreen_background_top", "gradient_top"},
    {"quellkit_winscreen_background_middle", "gradient_center"},
    {"quellkit_winscreen_background_bottom", "gradient_bottom"},
    {"quellkit_winscreen_overlay_top", "overlay_top"},
    {"", "overlay_bottom"},
    {"quellkit_winscreen_gamepreview_shadow", "gradient_top"},
    {"quellkit_winscreen_button_primary_shadow", "shadow"},
    {"quellkit_winscreen_button_primary_background", "button", "button_fill"},
};

std::string KeyOf(const EventTypeInfo& kind, const SharedColor& color) {
    return std::string(kind.ColorPrefix).append(kind.WinColors).append(color.Event);
}

/// The colors for the win screen that an event's package lacks. Empty if the package has none of them.
std::vector<SharedColor> MissingIn(const core::FeatureContent& own, const EventTypeInfo& kind) {
    std::vector<SharedColor> missing;
    bool isWanted = false;
    for (const SharedColor& color : WinScreen) {
        if (color.Game.empty()) continue;
        const bool isThere = own.Colors.contains(KeyOf(kind, color));
        const bool isNew = std::ranges::find(missing, color.Event, &SharedColor::Event) == missing.end();
        isWanted = isWanted || isThere;
        if (!isThere && isNew) missing.push_back(color);
    }
    return isWanted ? missing : std::vector<SharedColor>();
}

void ReportMissing(const LiveEvent& event, const std::vector<SharedColor>& missing) {
    const auto list = [&](auto add) {
        std::string all;
        for (const SharedColor& color : missing) add(all, color);
        return all;
    };
    const std::string id = std::to_string(event.Id());
    if (event.Info().IsReportedAsSeen) {
        const std::string keys = list(
            [&](std::string& all, const SharedColor& color) { all += KeyOf(event.Info(), color) + ","; });
        return event.Meta().Failures().Report("package_Resources",
            "invalid_value",
            "CommonEventThemesProviderSimpleScriptableStrings",
            "event_id:" + id + ". error: " + keys);
    }
    const std::string names = list([](std::string& all, const SharedColor& color) {
        if (!all.empty()) all += ",";
        all += color.LogName;
    });
    const auto* package = FindPackage(event.Offer().Packages, EventPackageType::Resources);
    event.Meta().Failures().Report("packages",
        "no_data",
        "ev_" + id + "_resources_" + std::to_string(package ? package->PackageId : 0),
        "win screen. has no values for: " + names);
}

}  // namespace

std::shared_ptr<const core::FeatureContent> WinScreenLook(const LiveEvent& event) {
    if (!event.CanShowFullUi()) return nullptr;
    auto content = std::make_shared<core::FeatureContent>(*event.Content().Feature());
    bool isWhole = true;
    for (const SharedColor& color : WinScreen) {
        if (color.Game.empty()) continue;
        const std::string key = KeyOf(event.Info(), color);
        isWhole = isWhole && content->Colors.contains(key);
        content->ColorNames[std::string(color.Game)] = key;
    }
    if (isWhole) return content;
    const auto missing = MissingIn(*content, event.Info());
    if (!missing.empty()) ReportMissing(event, missing);
    return nullptr;
}

std::vector<std::string> ColorsFor(const EventTypeInfo& kind) {
    std::vector<std::string> keys;
    for (const SharedColor& color : WinScreen) keys.push_back(KeyOf(kind, color));
    for (const auto name : {PromoGroundTop, PromoGroundBottom, PromoButtonShadow})
        keys.push_back(std::string(kind.ColorPrefix).append(name));
    return keys;
}

std::vector<std::string> MissingColors(const EventTypeInfo& kind, const core::FeatureContent& own) {
    std::vector<std::string> keys;
    for (const SharedColor& color : MissingIn(own, kind)) keys.push_back(KeyOf(kind, color));
    return keys;
}

}  // namespace events
