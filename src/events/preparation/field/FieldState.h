#pragma once

#include <cstdint>
#include <vector>

namespace events::preparation {

/// What changes on the field in a step. Ids are those of things and lights.
struct FieldStep {
    std::int32_t From = 0, To = 0;  // the event's progress in this step, `To` included
    std::vector<std::uint32_t> Hide, Show, FinalHide;

    bool operator==(const FieldStep&) const = default;
};

enum class StepState { Completed, Current, Locked, CompletedLast };

/// A step in the strip.
struct StepData {
    StepState State = StepState::Locked;
    float Progress = 0;              // 0..1, how much of the step is done
    std::int32_t Done = 0, All = 0;  // levels or points; both are 0 if nothing is counted

    bool operator==(const StepData&) const = default;
};

/// The state of the screen: how far the event is, and what the player has already seen of that.
struct FieldState {
    std::vector<std::uint32_t> StartItems;
    std::vector<FieldStep> Steps;
    std::int32_t Progress = 0;
    std::int32_t LastAwarded = -1;  // `To` of the last step that the player has seen
    bool IsWin = false;

    /// Things on the field before new steps are shown.
    std::vector<std::uint32_t> OpenedItems() const;
    /// Steps that were finished since the last visit.
    std::vector<FieldStep> NewSteps() const;

    struct Strip {
        std::vector<StepData> Steps;
        int Current = 0;
    };
    Strip StripAt(std::int32_t progress, bool isWin, bool isFull) const;
    Strip StripNow() const { return StripAt(Progress, IsWin, false); }
    /// The strip before new steps are shown.
    Strip StripBefore() const { return StripAt(LastAwarded + 1, false, LastAwarded + 1 < Progress || IsWin); }
};

}  // namespace events::preparation
