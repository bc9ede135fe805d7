#pragma once

#include "engine/base/EnumNames.h"

#include <set>
#include <string_view>

/// What the log hears of ratings. All names are known outside, with their spelling.
namespace services::RateUsAnalytics {

inline constexpr const char* ModuleVersion = "1.11.2";

/// What the player is shown.
enum class Type { custom, standart, filtred, feedback };
engine::AsWritten Names(Type);  // the log's words

/// Which kind of level was just won; `filter`: the question before this one.
enum class Placement { core, dc, liveops, filter };
engine::AsWritten Names(Placement);  // the log's words

/// Why the game doesn't ask now. `other`: it isn't time yet, or there is nothing to ask any more.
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

/// Whether it was time for the question, or somebody asked for it.
enum class Reason { planned, extended };
engine::AsWritten Names(Reason);  // the log's words

void SendDisplayEvent(int successCounter, Type type, Placement placement, Reason reason);
void SendFailedEvent(
    int successCounter, Type type, Placement placement, const std::set<RateFailedReason>& reasons);
/// The scenario tells what the answer leads to; it may be none.
void SendActionEvent(
    int successCounter, Type type, Placement placement, PopupAction action, std::string_view scenario = {});

}  // namespace services::RateUsAnalytics
