#include "events/core/levels/LevelLooks.h"

#include "events/core/life/LiveEvent.h"

#include <algorithm>
#include <span>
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
constexpr SharedColor ActionSheet[] = {
    {"quellkit_actionsheet_text_normal", "text", "text_default"},
    {"quellkit_actionsheet_text_disabled", "text_disabled"},
    {"quellkit_actionsheet_background", "background", "sheet_bg"},
    {"quellkit_actionsheet_highlight", "pressed", "bg_pressed"},
    {"quellkit_actionsheet_separator", "separator"},
    {"quellkit_actionsheet_background_shadow", "separator"},
};

/// A screen of the game in an event's colors. If one color is missing, the screen keeps the game's own.
struct SharedLook {
    std::string_view Prefix, LogName;
    std::span<const SharedColor> Colors;

    std::string KeyOf(const EventTypeInfo& kind, const SharedColor& color) const {
        return std::string(kind.ColorPrefix).append(Prefix).append(color.Event);
    }
};

SharedLook WinScreenOf(const EventTypeInfo& kind) {
    return {kind.WinColors, "win screen", WinScreen};
}
constexpr SharedLook Sheet{"action_sheet_", "action sheet", ActionSheet};

/// The colors that an event's package lacks for this screen of the game. Empty if the package has no color
/// for the screen at all.
std::vector<SharedColor> MissingIn(
    const core::FeatureContent& own, const EventTypeInfo& kind, const SharedLook& look) {
    std::vector<SharedColor> missing;
    bool isWanted = false;
    for (const SharedColor& color : look.Colors) {
        if (color.Game.empty()) continue;
        const bool isThere = own.Colors.contains(look.KeyOf(kind, color));
        const bool isNew = std::ranges::find(missing, color.Event, &SharedColor::Event) == missing.end();
        isWanted = isWanted || isThere;
        if (!isThere && isNew) missing.push_back(color);
    }
    return isWanted ? missing : std::vector<SharedColor>();
}

void ReportMissing(const LiveEvent& event, const SharedLook& look, const std::vector<SharedColor>& missing) {
    const auto list = [&](auto add) {
        std::string all;
        for (const SharedColor& color : missing) add(all, color);
        return all;
    };
    const std::string id = std::to_string(event.Id());
    if (event.Info().IsReportedAsSeen) {
        const std::string keys = list([&](std::string& all, const SharedColor& color) {
            all += look.KeyOf(event.Info(), color) + ",";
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
    bool isWhole = true;
    for (const SharedColor& color : look.Colors) {
        if (color.Game.empty()) continue;
        const std::string key = look.KeyOf(event.Info(), color);
        isWhole = isWhole && content->Colors.contains(key);
        content->ColorNames[std::string(color.Game)] = key;
    }
    if (isWhole) return content;
    const auto missing = MissingIn(*content, event.Info(), look);
    if (!missing.empty()) ReportMissing(event, look, missing);
    return nullptr;
}

}  // namespace

std::shared_ptr<const core::FeatureContent> WinScreenLook(const LiveEvent& event) {
    return InColors(event, WinScreenOf(event.Info()));
}

std::shared_ptr<const core::FeatureContent> ActionSheetLook(const LiveEvent& event) {
    return InColors(event, Sheet);
}

std::vector<std::string> ColorsFor(const EventTypeInfo& kind) {
    std::vector<std::string> keys;
    for (const SharedLook& look : {WinScreenOf(kind), Sheet}) {
        for (const SharedColor& color : look.Colors) keys.push_back(look.KeyOf(kind, color));
    }
    for (const auto name : {PromoGroundTop, PromoGroundBottom, PromoButtonShadow})
        keys.push_back(std::string(kind.ColorPrefix).append(name));
    return keys;
}

std::vector<std::string> MissingColors(const EventTypeInfo& kind, const core::FeatureContent& own) {
    std::vector<std::string> keys;
    for (const SharedLook& look : {WinScreenOf(kind), Sheet}) {
        for (const SharedColor& color : MissingIn(own, kind, look)) keys.push_back(look.KeyOf(kind, color));
    }
    return keys;
}

}  // namespace events
