#pragma once

#include "events/preparation/field/FieldState.h"

#include <cstdint>
#include <optional>

namespace events::preparation {

/// The numbers on the card after a level.
struct CardNumbers {
    int Progress = 0, Next = 0;  // in this step: the bar's value, and the value that it moves to
    int Target = 0;
    int Items = 0;  // finished steps before this one
    bool IsStepPassed = false;
    int NextTarget = 0;  // how many levels or points the next step needs

    static CardNumbers Still(const FieldState& state);
    /// `lastShown`: the event's progress when the last card was shown.
    static CardNumbers Moving(const FieldState& state, std::int32_t lastShown);
};

/// A step that was finished during a level, for the message over the board.
struct PassedStep {
    int Target = 0, NextTarget = 0;  // `NextTarget` is 0 for the last step
    int Items = 0;
    std::int32_t To = 0;  // the last progress that belongs to this step

    bool operator==(const PassedStep&) const = default;
};
/// The first step that was finished after this progress, or none.
std::optional<PassedStep> FirstPassedStep(const FieldState& state, std::int32_t lastShown);

}  // namespace events::preparation
