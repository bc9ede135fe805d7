#pragma once

#include "engine/base/EnumNames.h"
#include "events/core/api/EventPlayRequest.h"
#include "events/core/config/MasterConfig.h"
#include "events/core/life/EventsReward.h"
#include "platform/analytics/EventValue.h"

#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace events {

/// Whose event a report is about.
struct AnalyticsEventMeta {
    std::string AnalyticsId;
    std::uint32_t EventId = 0;
    std::string EventTypeName = {};        // "map"
    std::string ModuleVersion = {};        // "1.4.1"
    platform::EventParams Additions = {};  // more for each report of what the player does in it
};

/// Of the core itself, when no event is concerned.
inline const AnalyticsEventMeta CoreMeta{"", 0, "events.core", "1.14.0"};

enum class EventState { new_, wait, active, completed, time_out, finished, disappeared, terminated };
constexpr auto Names(EventState) {
    using engine::Named;
    return std::array{
        Named{EventState::new_, "new"},
        Named{EventState::wait, "wait"},
        Named{EventState::active, "active"},
        Named{EventState::completed, "completed"},
        Named{EventState::time_out, "time_out"},
        Named{EventState::finished, "finished"},
        Named{EventState::disappeared, "disappeared"},
        Named{EventState::terminated, "terminated"},
    };
}

/// From where a screen or popup was opened.
enum class OpenPlacement {
    ge_banner_coming_soon,
    g_startscreen,
    g_event_banner_active,
    g_event_reminder,
    g_event_winscreen,
    g_event_gamescreen,
    ge_screen,
    g_event_no_connection,
    g_event_smth_wrong,
    g_event_full_storage,
};
constexpr auto Names(OpenPlacement) {
    using engine::Named;
    return std::array{
        Named{OpenPlacement::ge_banner_coming_soon, "ge_banner_coming_soon"},
        Named{OpenPlacement::g_startscreen, "g_startscreen"},
        Named{OpenPlacement::g_event_banner_active, "g_event_banner_active"},
        Named{OpenPlacement::g_event_reminder, "g_event_reminder"},
        Named{OpenPlacement::g_event_winscreen, "g_event_winscreen"},
        Named{OpenPlacement::g_event_gamescreen, "g_event_gamescreen"},
        Named{OpenPlacement::ge_screen, "ge_screen"},
        Named{OpenPlacement::g_event_no_connection, "g_event_no_connection"},
        Named{OpenPlacement::g_event_smth_wrong, "g_event_smth_wrong"},
        Named{OpenPlacement::g_event_full_storage, "g_event_full_storage"},
    };
}

/// All that live events report, with the order of its parameters. `more` follows after them; what is there
/// already stays as it is.
struct EventsCoreAnalytics {
    using More = platform::EventParams;
    using Meta = AnalyticsEventMeta;
    using Text = std::string_view;

    /// `lo_screen`: an event's screen or popup is open. `lo_screen_action`: one of its buttons was pressed.
    static void Screen(
        const Meta& event, Text screen, Text placement, std::uint32_t segment, const More& more = {});
    static void ScreenAction(
        const Meta& event, Text screen, Text action, std::uint32_t segment, const More& more = {});
    static void ShowLoading(const Meta& event);

    static void DownloadError(const Meta& event, Text object, Text reason, Text message, Text url);
    static void ValidationError(const Meta& event, Text object, Text message);
    static void DownloadSuccess(const Meta& event,
        std::uint32_t seconds,
        float freeMegabytes,
        Text url,
        EventPackageType package,
        bool isUpdate);

    static void AvailabilityChanged(Text kind, Text version, Text state, bool areNewAllowed);
    static void EventStateChanged(
        const Meta& event, EventState state, std::uint32_t segment, Text message = {}, const More& more = {});
    static void EventStart(const Meta& event, std::uint32_t segment, const More& more = {});
    static void EventFinish(
        const Meta& event, Text reason, std::uint32_t stage, std::uint32_t segment, const More& more = {});

    static void ShowBanner(
        const Meta& event, std::uint32_t segment, bool isReady, Text type, const More& more = {});
    /// Its state is "ready", whatever is still missing.
    static void ClickBanner(const Meta& event, std::uint32_t segment, Text type);
    static void Deeplink(const Meta& event, Text url, bool isOpened);
    /// "3.1" of 6.
    static void Onboarding(const Meta& event, Text step);

    static void LevelStart(const EventPlayRequest& level,
        const Meta& event,
        std::uint32_t segment,
        std::uint32_t stage,
        const More& more = {});
    static void LevelFinish(const EventPlayRequest& level,
        const Meta& event,
        std::uint32_t segment,
        std::uint32_t stage,
        std::uint32_t seconds,
        const More& more = {});
    static void LevelLose(const EventPlayRequest& level,
        const Meta& event,
        std::uint32_t segment,
        std::uint32_t stage,
        std::uint32_t seconds,
        const More& more = {});
    static void StageFinish(const Meta& event,
        std::uint32_t segment,
        std::uint32_t stage,
        std::uint32_t seconds,
        const More& more = {});
    /// Nothing is reported when nothing was claimed.
    static void RewardClaim(const Meta& event,
        std::uint32_t segment,
        std::uint32_t secondsSinceStart,
        std::optional<std::uint32_t> award,
        const std::vector<EventsReward>& rewards,
        std::optional<std::uint32_t> avatar = {});

    static void WidgetShow(const Meta& event, const More& more);
    static void WidgetAction(const Meta& event, Text action, const More& more);

    /// `game_handled_exception` under the name and version of the event's module.
    static void HandledException(const Meta& module, Text source, Text reason, Text object, Text message);
};

}  // namespace events
