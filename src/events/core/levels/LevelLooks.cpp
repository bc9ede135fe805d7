#include "events/core/levels/LevelLooks.h"

#include "engine/data/ValueText.h"
#include "events/core/life/LiveEvent.h"
#include "events/core/reports/EventReports.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace events {

namespace {

/// A color of an event for a screen of the game. `Event` is the event's key without its prefixes, `Game` is
/// the game's color that it replaces, `LogName` is its name in reports.
struct ScreenColor {
    std::string_view Event, Game = {}, LogName = Event;
};
constexpr ScreenColor WinColors[] = {
    {"gradient_top", "quellkit_winscreen_background_top"},
    {"gradient_center", "quellkit_winscreen_background_middle"},
    {"gradient_bottom", "quellkit_winscreen_background_bottom"},
    {"overlay_top", "quellkit_winscreen_overlay_top"},
    {"overlay_bottom"},  // for win screens with a second overlay
    {"shadow", "quellkit_winscreen_button_primary_shadow"},
    {"button", "quellkit_winscreen_button_primary_background", "button_fill"},
};
constexpr ScreenColor SheetColors[] = {
    {"text", "quellkit_actionsheet_text_normal", "text_default"},
    {"text_disabled", "quellkit_actionsheet_text_disabled"},
    {"background", "quellkit_actionsheet_background", "sheet_bg"},
    {"pressed", "quellkit_actionsheet_highlight", "bg_pressed"},
    {"separator", "quellkit_actionsheet_separator"},
};

/// A screen of the game that may have an event's colors.
struct Screen {
    std::string_view LogName;
    std::string Prefix;  // begins the event's keys
    std::span<const ScreenColor> Colors;

    std::string KeyOf(const ScreenColor& color) const { return Prefix + std::string(color.Event); }
};
Screen WinScreen(const EventTypeInfo& kind) {
    return {"win screen", std::string(kind.ColorPrefix).append(kind.WinColors), WinColors};
}
Screen ActionSheet(const EventTypeInfo& kind) {
    return {"action sheet", std::string(kind.ColorPrefix) + "action_sheet_", SheetColors};
}

void ReportMissing(const LiveEvent& event, const Screen& screen, const std::vector<ScreenColor>& missing) {
    std::string keys;
    for (const ScreenColor& color : missing) keys += screen.KeyOf(color) + ",";
    ReportMissingColors(event,
        event.Info().IsReportedAsSeen ? keys
                                      : std::string(screen.LogName) + ". has no values for: " +
                                            engine::Join(missing, ",", &ScreenColor::LogName));
}

std::shared_ptr<const core::FeatureContent> LookOf(const LiveEvent& event, const Screen& screen) {
    auto content = std::make_shared<core::FeatureContent>(*event.Content().Feature());
    std::vector<ScreenColor> missing;
    for (const ScreenColor& color : screen.Colors) {
        const std::string key = screen.KeyOf(color);
        if (!content->Colors.contains(key)) missing.push_back(color);
        if (!color.Game.empty()) content->ColorNames[std::string(color.Game)] = key;
    }
    if (missing.empty()) return content;
    ReportMissing(event, screen, missing);
    return nullptr;
}

std::vector<std::string> KeysOf(const Screen& screen) {
    std::vector<std::string> keys;
    for (const ScreenColor& color : screen.Colors) keys.push_back(screen.KeyOf(color));
    return keys;
}

}  // namespace

std::shared_ptr<const core::FeatureContent> WinScreenLook(const LiveEvent& event) {
    return event.CanShowFullUi() ? LookOf(event, WinScreen(event.Info())) : nullptr;
}

std::shared_ptr<const core::FeatureContent> ActionSheetLook(const LiveEvent& event) {
    const bool hasOwn = event.CanShowFullUi() && event.Content().IsOn(event.Info().OwnActionSheet);
    return hasOwn ? LookOf(event, ActionSheet(event.Info())) : nullptr;
}

std::vector<std::string> WinScreenColors(const EventTypeInfo& kind) {
    return KeysOf(WinScreen(kind));
}

std::vector<std::string> ActionSheetColors(const EventTypeInfo& kind) {
    return KeysOf(ActionSheet(kind));
}

std::vector<std::string> ColorsFor(const EventTypeInfo& kind) {
    std::vector<std::string> keys = WinScreenColors(kind);
    for (std::string& key : ActionSheetColors(kind)) keys.push_back(std::move(key));
    for (const auto name : {PromoGroundTop, PromoGroundBottom, PromoButtonShadow})
        keys.push_back(std::string(kind.ColorPrefix).append(name));
    return keys;
}

}  // namespace events
