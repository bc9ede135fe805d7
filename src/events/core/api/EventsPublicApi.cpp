#include "events/core/api/EventsPublicApi.h"

#include "events/core/api/EventsController.h"

#include <algorithm>
#include <span>

namespace events {

// ---- Levels

void EventsPublicApiLevels::Tell(
    LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec) const {
    if (auto* event = _events.Find(request.EventType, request.EventId)) {
        event->OnLevel(moment, request, timeSec);
    }
}

void EventsPublicApiLevels::EventLevelStarted(const EventPlayRequest& request) const {
    Tell(LevelMoment::Started, request, 0);
}

void EventsPublicApiLevels::EventsLevelProgressChanged(EventPlayRequest& request, float progress) const {
    request.Progress = progress;
    Tell(LevelMoment::Moved, request, 0);
}

void EventsPublicApiLevels::EventLevelCompleted(
    const EventPlayRequest& request, std::uint32_t timeSec) const {
    Tell(LevelMoment::Won, request, timeSec);
}

void EventsPublicApiLevels::EventLevelLose(const EventPlayRequest& request, std::uint32_t timeSec) const {
    Tell(LevelMoment::Lost, request, timeSec);
}

void EventsPublicApiLevels::ClearEventsLevelsProgress(std::uint32_t eventType) const {
    for (const auto& event : _events.Events()) {
        if (event && event->Info().Id == eventType) event->Progress().ClearLevels();
    }
}

/// To the events that count levels of that mode, by the list in the settings of their kind.
void EventsPublicApiLevels::TellAll(const events::AnyLevel& level,
    std::optional<std::vector<gameplay::GameMode>> EventKindSettings::*modes,
    const std::function<void(EventProgress&)>& tell) const {
    const auto mode = static_cast<gameplay::GameMode>(level.Mode);
    for (const auto& event : _events.Events()) {
        if (!event || !event->IsCounting() || _events.IsHidden(event->Kind())) continue;
        const auto& counted = _events.Settings().Of(event->Info().Name).*modes;
        if (!counted || std::ranges::find(*counted, mode) != counted->end()) tell(event->Progress());
    }
}

void EventsPublicApiLevels::AnyLevel(LevelMoment moment, const events::AnyLevel& level) const {
    TellAll(level, &EventKindSettings::AnyLevelModes, [&](EventProgress& progress) {
        progress.OnAnyLevel(moment, level);
    });
}

void EventsPublicApiLevels::LevelScorePointsAchieved(
    const events::AnyLevel& level, std::uint32_t points) const {
    TellAll(level, &EventKindSettings::PointsModes, [&](EventProgress& progress) {
        progress.OnPoints(level, points);
    });
}

std::optional<std::string> EventsPublicApiLevels::GetBytesFromLevelPack(
    const EventPlayRequest& request, std::string_view name) const {
    const auto* event = _events.Find(request.EventType, request.EventId);
    const auto* levels = event ? event->Packages().Levels() : nullptr;
    return levels ? levels->Read(name) : std::nullopt;
}

// ---- Looks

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

EventWinScreenData EventsPublicApiUi::GetWinScreenData(const EventPlayRequest& request) const {
    const auto* event = _events.Find(request.EventType, request.EventId);
    return event ? InColors(*event, event->Info().WinColors, winScreen) : nullptr;
}

EventActionSheetData EventsPublicApiUi::GetActionSheetData(const EventPlayRequest& request) const {
    const auto* event = _events.Find(request.EventType, request.EventId);
    return event ? InColors(*event, "action_sheet_", actionSheet) : nullptr;
}

bool EventsPublicApiUi::OpenEventScreen(
    const EventPlayRequest& request, OpenPlacement placement, bool isBackToWinScreen) const {
    auto* event = _events.Find(request.EventType, request.EventId);
    auto* screens = _events.Screens();
    return event && screens &&
           screens->OpenScreen(*event,
               {.Placement = std::string(engine::NameOf(placement)), .IsBackToWinScreen = isBackToWinScreen});
}

}  // namespace events
