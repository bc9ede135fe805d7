#pragma once

#include "engine/base/EnumNames.h"

#include <set>
#include <string_view>

/// What the log hears of ratings. All names are known outside, with their spelling.
namespace services::RateUsAnalytics {

inline constexpr const char* ModuleVersion = "1.11.2";

/// What the player is shown.
enum class Type { custom, standart, filtred, feedback };
constexpr auto Names(Type) {
    using enum Type;
    return std::array{engine::Named{custom, "custom"},
        engine::Named{standart, "standart"},
        engine::Named{filtred, "filtred"},
        engine::Named{feedback, "feedback"}};
}

/// Which kind of level was just won; `filter`: the question before this one.
enum class Placement { core, dc, liveops, filter };
constexpr auto Names(Placement) {
    using enum Placement;
    return std::array{engine::Named{core, "core"},
        engine::Named{dc, "dc"},
        engine::Named{liveops, "liveops"},
        engine::Named{filter, "filter"}};
}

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
constexpr auto Names(RateFailedReason) {
    using enum RateFailedReason;
    return std::array{engine::Named{level_failed, "level_failed"},
        engine::Named{previous_level_failed, "previous_level_failed"},
        engine::Named{days_after_rate, "days_after_rate"},
        engine::Named{crash, "crash"},
        engine::Named{anr, "anr"},
        engine::Named{no_internet, "no_internet"},
        engine::Named{other, "other"}};
}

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
constexpr auto Names(Reason) {
    using enum Reason;
    return std::array{engine::Named{planned, "planned"}, engine::Named{extended, "extended"}};
}

void SendDisplayEvent(int successCounter, Type type, Placement placement, Reason reason);
void SendFailedEvent(
    int successCounter, Type type, Placement placement, const std::set<RateFailedReason>& reasons);
/// The scenario tells what the answer leads to; it may be none.
void SendActionEvent(
    int successCounter, Type type, Placement placement, PopupAction action, std::string_view scenario = {});

}  // namespace services::RateUsAnalytics
