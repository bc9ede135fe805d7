#pragma once

#include "events/preparation/field/FieldState.h"

#include <cstdint>
#include <vector>

namespace events::preparation {

/// What the card after a level tells of the present step.
struct CardNumbers {
    int Progress = 0, Next = 0;  // in the step: where the bar stands, and where it goes
    int Target = 0;
    int Items = 0;  // steps that were passed before
    bool IsStepPassed = false;
    int NextTarget = 0;  // of the step after it

    static CardNumbers Still(const FieldState& state);
    /// `lastShown`: the event's progress when the card came last.
    static CardNumbers Moving(const FieldState& state, std::int32_t lastShown);
};

/// A step that was passed while a level is played, as a message over the board tells it.
struct PassedStep {
    int Target = 0, NextTarget = 0;  // 0: it was the last one
    int Items = 0;
    std::int32_t To = 0;  // it was passed beyond this progress

    bool operator==(const PassedStep&) const = default;
};
std::vector<PassedStep> PassedSteps(const FieldState& state, std::int32_t lastShown);

}  // namespace events::preparation
