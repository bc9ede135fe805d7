#include "events/preparation/points/CardNumbers.h"

#include <algorithm>

namespace events::preparation {

namespace {

/// The step with this progress, or the last one if it is beyond all steps.
std::size_t StepAt(const FieldState& state, std::int32_t progress) {
    const auto found =
        std::ranges::find_if(state.Steps, [progress](const FieldStep& step) { return step.To >= progress; });
    return std::min(static_cast<std::size_t>(found - state.Steps.begin()), state.Steps.size() - 1);
}

int LengthOf(const FieldStep& step) {
    return step.To - step.From + 1;
}

}  // namespace

CardNumbers CardNumbers::Still(const FieldState& state) {
    const std::size_t at = StepAt(state, state.Progress);
    const FieldStep& step = state.Steps[at];
    const int target = LengthOf(step);
    const int progress = state.IsWin ? target : state.Progress - step.From;
    return {.Progress = progress,
        .Next = progress,
        .Target = target,
        .Items = static_cast<int>(state.IsWin ? state.Steps.size() : at)};
}

CardNumbers CardNumbers::Moving(const FieldState& state, std::int32_t lastShown) {
    const std::size_t at = StepAt(state, state.IsWin ? state.Progress : state.Progress - 1);
    const FieldStep& step = state.Steps[at];
    const bool isPassed = state.IsWin || state.Progress == step.To + 1;
    const bool hasNext = !state.IsWin && at + 1 < state.Steps.size();
    return {.Progress = std::max(lastShown, step.From) - step.From,
        .Next = state.IsWin ? LengthOf(step) : state.Progress - step.From,
        .Target = LengthOf(step),
        .Items = static_cast<int>(at),
        .IsStepPassed = isPassed,
        .NextTarget = isPassed && hasNext ? LengthOf(state.Steps[at + 1]) : 0};
}

std::optional<PassedStep> FirstPassedStep(const FieldState& state, std::int32_t lastShown) {
    const std::int32_t end = state.Progress + (state.IsWin ? 1 : 0);
    for (std::size_t i = 0; i < state.Steps.size(); ++i) {
        const FieldStep& step = state.Steps[i];
        if (step.To < lastShown || step.To >= end) continue;
        const int next = i + 1 < state.Steps.size() ? LengthOf(state.Steps[i + 1]) : 0;
        return PassedStep{LengthOf(step), next, static_cast<int>(i), step.To};
    }
    return std::nullopt;
}

}  // namespace events::preparation
