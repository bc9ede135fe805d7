#pragma once

#include "engine/base/EnumNames.h"

#include <set>
#include <string_view>

/// The names that analytics use for ratings. They are known outside and keep their spelling.
namespace services::RateUsAnalytics {

inline constexpr const char* ModuleVersion = "1.11.2";

/// The window that the player sees.
enum class Type { custom, standart, filtred, feedback };
engine::AsWritten Names(Type);  // the log's words

/// The kind of level that was just won. `filter` is the question before this one.
enum class Placement { core, dc, liveops, filter };
engine::AsWritten Names(Placement);  // the log's words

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
engine::AsWritten Names(RateFailedReason);  // the log's words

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

/// Whether the schedule has asked the question, or other code has.
enum class Reason { planned, extended };
engine::AsWritten Names(Reason);  // the log's words

void SendDisplayEvent(int successCounter, Type type, Placement placement, Reason reason);
void SendFailedEvent(
    int successCounter, Type type, Placement placement, const std::set<RateFailedReason>& reasons);
/// The scenario says what follows the answer. It may be empty.
void SendActionEvent(
    int successCounter, Type type, Placement placement, PopupAction action, std::string_view scenario = {});

}  // namespace services::RateUsAnalytics
