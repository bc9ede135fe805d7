#pragma once

#include <cstdint>
#include <utility>
#include <vector>

namespace events::preparation {

/// What the field gets when the event has come so far. Ids are those of items and lights alike.
struct FieldStep {
    std::int32_t From = 0, To = 0;  // of the event's progress; `To` belongs to it
    std::vector<std::uint32_t> Hide, Show, FinalHide;

    bool operator==(const FieldStep&) const = default;
};

enum class StepState { Completed, Current, Locked, CompletedLast };

/// A step in the strip.
struct StepData {
    StepState State = StepState::Locked;
    float Progress = 0;              // 0..1
    std::int32_t Done = 0, All = 0;  // of what it takes; all are 0 where nothing is counted

    bool operator==(const StepData&) const = default;
};

/// What the screen shows: how far the event has come, and how much of that the player has seen.
struct FieldState {
    std::vector<std::uint32_t> StartItems;
    std::vector<FieldStep> Steps;
    std::int32_t Progress = 0;
    std::int32_t LastAwarded = -1;  // `To` of the last step that was shown
    bool IsWin = false;

    /// On the field before anything new is shown.
    std::vector<std::uint32_t> OpenedItems() const;
    /// Passed since the last visit.
    std::vector<FieldStep> NewSteps() const;

    struct Strip {
        std::vector<StepData> Steps;
        int Current = 0;
    };
    Strip StripAt(std::int32_t progress, bool isWin, bool isFull) const;
    Strip StripNow() const { return StripAt(Progress, IsWin, false); }
    /// Where the strip stands before the new steps are shown.
    Strip StripBefore() const { return StripAt(LastAwarded + 1, false, LastAwarded + 1 < Progress || IsWin); }
};

}  // namespace events::preparation
