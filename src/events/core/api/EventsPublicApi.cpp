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

/// A key of the game, that of the event after the prefixes of its kind, and what the log calls it.
struct SharedColor {
    std::string_view Game, Event, LogName = Event;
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
    {"quellkit_winscreen_button_primary_background", "button", "button_fill"},
};
constexpr SharedColor actionSheet[] = {
    {"quellkit_actionsheet_text_normal", "text", "text_default"},
    {"quellkit_actionsheet_text_disabled", "text_disabled"},
    {"quellkit_actionsheet_background", "background", "sheet_bg"},
    {"quellkit_actionsheet_highlight", "pressed", "bg_pressed"},
    {"quellkit_actionsheet_separator", "separator"},
    {"quellkit_actionsheet_background_shadow", "separator"},
};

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

EventWinScreenData EventsPublicApiUi::GetWinScreenData(const EventPlayRequest& request) const {
    const auto* event = _events.Find(request.EventType, request.EventId);
    return event ? InColors(*event, {event->Info().WinColors, "win screen", winScreen}) : nullptr;
}

EventActionSheetData EventsPublicApiUi::GetActionSheetData(const EventPlayRequest& request) const {
    const auto* event = _events.Find(request.EventType, request.EventId);
    return event ? InColors(*event, {"action_sheet_", "action sheet", actionSheet}) : nullptr;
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
