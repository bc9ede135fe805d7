#pragma once

#include "core/data/FailureReports.h"
#include "engine/base/EnumNames.h"
#include "services/analytics/AnalyticsEvents.h"

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace events {

/// All analytics events of live events, with their parameters in order. A live event sends those that are
/// about it:
///
/// event.Meta().Send("lo_screen", {screen, placement});
inline constexpr services::AnalyticsEvent AnalyticsTable[] = {
    {"lo_screen", "id uid lo_type type placement segment_id module_ver *"},  // a window has opened
    // A button of a window was tapped.
    {"lo_screen_action", "id uid lo_type type action segment_id module_ver *"},
    {"lo_show_loading", "id uid lo_type module_ver"},
    {"lo_download_error", "id uid lo_type object reason message url module_ver *"},
    {"lo_validation_error", "id uid lo_type object message module_ver *"},
    {"lo_package_download_success", "id uid lo_type time_1s disk_space url category update module_ver"},
    {"lo_availability", "lo_type state result module_ver"},  // state: on, off, off_temp
    {"lo_state", "state id uid lo_type segment_id message module_ver *"},
    {"lo_start", "id uid lo_type segment_id module_ver *"},
    {"lo_restart", "id uid lo_type segment_id attempt_num module_ver *"},
    {"lo_progress", "id uid lo_type segment_id module_ver *"},
    {"lo_finish", "id uid lo_type reason stage segment_id module_ver *"},     // reason: win, time, skipped
    {"lo_show_banner", "id uid lo_type segment_id state type module_ver *"},  // state: ready, loading
    {"lo_banner_click", "id uid lo_type segment_id state type module_ver *"},
    {"lo_deeplink", "id uid lo_type url result module_ver *"},
    {"lo_onboarding", "id uid lo_type step total_steps module_ver *"},  // step: "3.1"; total_steps: 6
    {"lo_level_start", "id uid lo_type level_num level_id segment_id stage difficulty_level module_ver *"},
    {"lo_level_finish",
        "id uid lo_type time_1s level_num level_id boosters segment_id stage difficulty_level module_ver *"},
    {"lo_level_lose",
        "id uid lo_type time_1s level_num level_id boosters segment_id stage difficulty_level module_ver *"},
    {"lo_stage_finish", "id uid lo_type time_1s segment_id stage module_ver *"},
    {"lo_reward_claim", "id uid lo_type time_1s segment_id message module_ver *"},
    {"lo_widget", "id uid lo_type module_ver *"},  // also has the values that EventTypeInfo::CardReport names
    {"lo_widget_action", "id uid lo_type action module_ver *"},
};
inline constexpr services::AnalyticsEvents EventsCoreAnalytics{AnalyticsTable};

/// Faults are reported by module: the core, and each kind of events. Each has its own version.
constexpr core::FailureReports FailuresOf(std::string_view module, std::string_view version) {
    constexpr std::size_t longestText = 128;
    return core::FailureReports(module, version, longestText);
}
inline constexpr const char* CoreName = "events.core";
inline constexpr const char* CoreVersion = "1.14.0";
inline constexpr core::FailureReports Failures = FailuresOf(CoreName, CoreVersion);

/// The event that a report is about.
struct AnalyticsEventMeta {
    std::string AnalyticsId;
    std::uint32_t EventId = 0;
    std::string EventTypeName = {};  // the kind of the event, such as "map"
    std::string ModuleVersion = {};  // the version of this kind's module, such as "1.4.1"
    std::uint32_t Segment = 0;
    // Additional values for reports of what the player does in this event.
    platform::EventParams Additions = {};

    /// Sends an analytics event of the table above. `values` are only those that this struct doesn't have.
    void Send(std::string_view report,
        std::initializer_list<platform::EventValue> values = {},
        const platform::EventParams& more = {}) const;
    core::FailureReports Failures() const { return FailuresOf(EventTypeName, ModuleVersion); }
};

/// The values for reports of the module `events/core` that aren't about a single event.
inline const AnalyticsEventMeta CoreMeta{"", 0, CoreName, CoreVersion};

enum class EventState { wait, active, completed, time_out, finished, disappeared, terminated };
engine::AsWritten Names(EventState);  // analytics get the names as they are written

}  // namespace events
