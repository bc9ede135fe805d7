#include "events/core/levels/LevelLooks.h"

#include "events/core/life/LiveEvent.h"

#include <algorithm>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace events {

namespace {

/// A key of the game, that of the event after the prefixes of its kind, and what the log calls it. Without a
/// key of the game a package may bring the color, but nothing is drawn in it.
struct SharedColor {
    std::string_view Game, Event, LogName = Event;
};
constexpr SharedColor WinScreen[] = {
    {"quellkit_winscreen_background_top", "gradient_top"},
    {"quellkit_winscreen_background_middle", "gradient_center"},
    {"quellkit_winscreen_background_bottom", "gradient_bottom"},
    {"quellkit_winscreen_overlay_top", "overlay_top"},
    {"", "overlay_bottom"},
    {"quellkit_winscreen_gamepreview_shadow", "shadow"},
    {"quellkit_winscreen_button_primary_shadow", "shadow"},
    {"quellkit_winscreen_button_primary_background", "button", "button_fill"},
};
constexpr SharedColor ActionSheet[] = {
    {"quellkit_actionsheet_text_normal", "text", "text_default"},
    {"quellkit_actionsheet_text_disabled", "text_disabled"},
    {"quellkit_actionsheet_background", "background", "sheet_bg"},
    {"quellkit_actionsheet_highlight", "pressed", "bg_pressed"},
    {"quellkit_actionsheet_separator", "separator"},
    {"quellkit_actionsheet_background_shadow", "separator"},
};

constexpr std::string_view SheetPrefix = "action_sheet_";

/// One look of the game in an event's colors. It takes all of them or none.
struct SharedLook {
    std::string_view Prefix, LogName;
    std::span<const SharedColor> Colors;
};

void ReportMissing(const LiveEvent& event, const SharedLook& look, const std::vector<SharedColor>& missing) {
    const auto list = [&](auto add) {
        std::string all;
        for (const SharedColor& color : missing) add(all, color);
        return all;
    };
    const std::string id = std::to_string(event.Id());
    if (event.Info().IsReportedAsSeen) {
        const std::string keys = list([&](std::string& all, const SharedColor& color) {
            all += std::string(event.Info().ColorPrefix).append(look.Prefix).append(color.Event) + ",";
        });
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
        std::string(look.LogName) + ". has no values for: " + names);
}

std::shared_ptr<const core::FeatureContent> InColors(const LiveEvent& event, const SharedLook& look) {
    if (!event.CanShowFullUi()) return nullptr;
    auto content = std::make_shared<core::FeatureContent>(*event.Content().Feature());
    std::vector<SharedColor> missing;
    bool isWanted = false;  // by its author
    for (const SharedColor& color : look.Colors) {
        if (color.Game.empty()) continue;
        const std::string key = std::string(event.Info().ColorPrefix).append(look.Prefix).append(color.Event);
        const bool isThere = content->Colors.contains(key);
        const bool isNew = std::ranges::find(missing, color.Event, &SharedColor::Event) == missing.end();
        isWanted = isWanted || isThere;
        if (!isThere && isNew) missing.push_back(color);
        content->ColorNames[std::string(color.Game)] = key;
    }
    if (missing.empty()) return content;
    if (isWanted) ReportMissing(event, look, missing);
    return nullptr;
}

}  // namespace

std::shared_ptr<const core::FeatureContent> WinScreenLook(const LiveEvent& event) {
    return InColors(event, {event.Info().WinColors, "win screen", WinScreen});
}

std::shared_ptr<const core::FeatureContent> ActionSheetLook(const LiveEvent& event) {
    return InColors(event, {SheetPrefix, "action sheet", ActionSheet});
}

std::vector<std::string> ColorsFor(const EventTypeInfo& kind) {
    std::vector<std::string> keys;
    const auto add = [&](std::string_view look, std::string_view name) {
        keys.push_back(std::string(kind.ColorPrefix).append(look).append(name));
    };
    for (const SharedColor& color : WinScreen) add(kind.WinColors, color.Event);
    for (const SharedColor& color : ActionSheet) add(SheetPrefix, color.Event);
    for (const auto name : {PromoGroundTop, PromoGroundBottom, PromoButtonShadow}) add({}, name);
    return keys;
}

}  // namespace events
