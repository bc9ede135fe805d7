#pragma once

#include "engine/base/Date.h"
#include "engine/base/EnumNames.h"
#include "services/analytics/LogEvents.h"

#include <array>
#include <string>

namespace dailychallenge {

inline constexpr const char* ModuleVersion = "3.3.2";

/// From where the calendar was opened.
enum class ShowCalendarPlacement { banner, start_screen, game_screen, win_screen, awards, me };
constexpr auto Names(ShowCalendarPlacement) {
    using enum ShowCalendarPlacement;
    return std::array{engine::Named{banner, "banner"},
        engine::Named{start_screen, "start_screen"},
        engine::Named{game_screen, "game_screen"},
        engine::Named{win_screen, "win_screen"},
        engine::Named{awards, "awards"},
        engine::Named{me, "me"}};
}

/// From where a day's level was started.
enum class PlayClickSource { action_sheet, banner, calendar, win_screen, lose_screen };
constexpr auto Names(PlayClickSource) {
    using enum PlayClickSource;
    return std::array{engine::Named{action_sheet, "action_sheet"},
        engine::Named{banner, "banner"},
        engine::Named{calendar, "calendar"},
        engine::Named{win_screen, "win_screen"},
        engine::Named{lose_screen, "lose_screen"}};
}

/// All events of the module and their parameters in order:
///   Log().Send("dc_calendar_month_show", {MonthText(month), "swipe"});
const services::LogEvents& Log();

/// 2026_08, as the calendar's events name a month.
std::string MonthText(engine::Date month);

}  // namespace dailychallenge
