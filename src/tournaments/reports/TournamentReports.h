#pragma once

#include "core/data/FailureReports.h"
#include "engine/base/EnumNames.h"
#include "services/analytics/AnalyticsEvents.h"

namespace tournaments {

/// The name of the module in saves, events, reports and at the server.
inline constexpr const char* ModuleFolder = "com.quellmoor.tournaments";
inline constexpr const char* ModuleVersion = "2.6.0";
inline constexpr core::FailureReports Failures{"Tournaments", ModuleVersion};

/// The kinds of cards that tournaments have on the screen after a level.
enum class CardKind { promo, progress };
engine::AsWritten Names(CardKind);  // analytics get the names of the enum's members

/// The state of the tournament for a player who sees its card.
enum class CardPhase { active, calibraion, time_out, no_internet };
engine::AsWritten Names(CardPhase);  // analytics get the names of the enum's members

/// All analytics events of the module, with their parameters in order. `id` is the tournament's name:
///   Analytics.Send("tournaments_new", {tournament.Info().Name, ModuleVersion, "active"});
inline constexpr services::AnalyticsEvent Events[] = {
    {"tournaments_new", "id module_ver state"},  // state: wait, active
    {"tournaments_calibration_finish", "id module_ver loc skill_group time_zone"},
    {"tournaments_finish", "id module_ver award_sum place_sum award_best place_best"},
    {"tournaments_download_error", "id module_ver content message"},
    {"tournaments_content_error", "id module_ver content"},
    {"tournaments_deeplink", "url result"},
    {"tournaments_deeplink_opened", "link"},
    {"tournaments_name_change", "id module_ver skill_group time_zone"},
    {"tournaments_show_banner", "id module_ver"},
    {"tournaments_banner_click", "id module_ver action screen"},
    {"tournaments_screen", "id module_ver screen placement number?"},  // number: levels until the standings
    {"tournaments_screen_action", "id module_ver action screen"},
    {"tournaments_widget",
        "id module_ver type place_best place_sum state position"},  // type: promo, progress
    {"tournaments_widget_action",
        "id module_ver type place_best place_sum state position action"},  // action: open
};
inline constexpr services::AnalyticsEvents Analytics{Events};

}  // namespace tournaments
