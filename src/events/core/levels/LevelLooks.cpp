#include "events/core/levels/LevelLooks.h"

#include "events/core/life/LiveEvent.h"

#include <span>
#include <string>
#include <string_view>

namespace events {

namespace {

/// A key of the game, and that of the event, after the prefixes of its kind.
struct SharedColor {
    std::string_view Game, Event;
};
constexpr SharedColor winScreen[] = {
    {"quellkit_winscreen_background_top", "gradient_top"},
    {"quellkit_winscreen_background_middle", "gradient_center"},
    {"quellkit_winscreen_background_bottom", "gradient_bottom"},
    {"quellkit_winscreen_overlay_top", "overlay_top"},
    {"quellkit_common_screen_leave", "overlay_top"},
    {"quellkit_winscreen_overlay_bottom", "overlay_bottom"},
    {"quellkit_winscreen_gamepreview_shadow", "shadow"},
    {"quellkit_winscreen_button_primary_shadow", "shadow"},
    {"quellkit_winscreen_button_primary_background", "button"},
};
constexpr SharedColor actionSheet[] = {
    {"quellkit_actionsheet_background", "background"},
    {"quellkit_actionsheet_background_shadow", "separator"},
    {"button_tonal_background", "pressed"},
    {"button_tonal_text", "text"},
    {"button_text_text", "text"},
    {"button_disabled_text", "text_disabled"},
};

/// The event's content with those colors under the game's keys, too. None when one of them is missing.
std::shared_ptr<const core::FeatureContent> InColors(
    const LiveEvent& event, std::string_view what, std::span<const SharedColor> colors) {
    if (!event.CanShowFullUi()) return nullptr;
    auto content = std::make_shared<core::FeatureContent>(*event.Content().Feature());
    std::string missing;
    std::size_t found = 0;
    for (const auto& [game, own] : colors) {
        const std::string key = std::string(event.Info().ColorPrefix).append(what).append(own);
        const auto color = content->Colors.find(key);
        if (color == content->Colors.end()) {
            missing += missing.empty() ? key : ", " + key;
            continue;
        }
        content->Colors[std::string(game)] = color->second;
        ++found;
    }
    if (missing.empty()) return content;
    if (found > 0) {  // its author wanted some
        event.Meta().Failures().Report(
            "packages", "no_data", "ev_" + std::to_string(event.Id()), "Missing: " + missing);
    }
    return nullptr;
}

}  // namespace

std::shared_ptr<const core::FeatureContent> WinScreenLook(const LiveEvent& event) {
    return InColors(event, event.Info().WinColors, winScreen);
}

std::shared_ptr<const core::FeatureContent> ActionSheetLook(const LiveEvent& event) {
    return InColors(event, "action_sheet_", actionSheet);
}

}  // namespace events
