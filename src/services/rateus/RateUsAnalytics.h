#pragma once

#include "engine/base/EnumNames.h"

#include <set>
#include <string_view>

/// The names that analytics use for ratings. They are known outside and keep their spelling.
namespace services::RateUsAnalytics {

inline constexpr const char* ModuleVersion = "1.11.2";

/// The kinds of windows that ask for a rating or a letter.
enum class Type { custom, standart, filtred, feedback };
engine::AsWritten Names(Type);

/// The kind of level that was just won. `filter`: the window follows the question whether the player likes
/// the game. `todaysgoals` and the custom ones are for modes of other builds.
enum class Placement { core, dc, liveops, todaysgoals, custom_2, custom_3, filter };
engine::AsWritten Names(Placement);

/// The reason why the game doesn't ask now. `other`: it isn't time yet, the player has rated the game, or
/// questions are switched off.
enum class RateFailedReason {
    level_failed,
    previous_level_failed,
    days_after_rate,
    crash,
    anr,
    no_internet,
    other
};
engine::AsWritten Names(RateFailedReason);

enum class PopupAction { yes, no, close, stars1, stars5, send, cancel };
constexpr auto Names(PopupAction) {
    using enum PopupAction;
    return std::array{engine::Named{yes, "yes"},
        engine::Named{no, "no"},
        engine::Named{close, "close"},
        engine::Named{stars1, "1-4 stars"},
        engine::Named{stars5, "5 stars"},
        engine::Named{send, "send"},
        engine::Named{cancel, "cancel"}};
}

/// The reason why the game asks for a rating: its schedule (`planned`), or a call of other code.
enum class Reason { planned, extended };
engine::AsWritten Names(Reason);

void SendDisplayEvent(int successCounter, Type type, Placement placement, Reason reason);
void SendFailedEvent(
    int successCounter, Type type, Placement placement, const std::set<RateFailedReason>& reasons);
/// `scenario` says what follows the player's answer. It may be empty.
void SendActionEvent(
    int successCounter, Type type, Placement placement, PopupAction action, std::string_view scenario = {});

}  // namespace services::RateUsAnalytics
