#include "events/preparation/field/FieldState.h"

#include <algorithm>

namespace events::preparation {

std::vector<std::uint32_t> FieldState::OpenedItems() const {
    std::vector<std::uint32_t> items = StartItems;
    const auto hide = [&items](const std::vector<std::uint32_t>& ids) {
        for (const std::uint32_t id : ids) {
            if (const auto item = std::ranges::find(items, id); item != items.end()) items.erase(item);
        }
    };
    for (const FieldStep& step : Steps) {
        if (step.To > LastAwarded) break;
        hide(step.Hide);
        hide(step.FinalHide);
        items.insert(items.end(), step.Show.begin(), step.Show.end());
    }
    return items;
}

std::vector<FieldStep> FieldState::NewSteps() const {
    std::vector<FieldStep> steps;
    const std::int32_t end = Progress + (IsWin ? 1 : 0);
    std::ranges::copy_if(Steps, std::back_inserter(steps), [&](const FieldStep& step) {
        return step.To > LastAwarded && step.To < end;
    });
    return steps;
}

FieldState::Strip FieldState::StripAt(std::int32_t progress, bool isWin, bool isFull) const {
    Strip strip;
    for (const FieldStep& step : Steps) {
        if (step.To < progress) {
            strip.Steps.push_back({StepState::Completed, 1});
            continue;
        }
        if (progress < step.From) {
            strip.Steps.push_back({StepState::Locked});
            continue;
        }
        strip.Current = static_cast<int>(strip.Steps.size());
        const std::int32_t length = step.To - step.From + 1, done = isFull ? length : progress - step.From;
        if (isWin) {
            strip.Steps.push_back({StepState::CompletedLast, 1});
        } else {
            const float share = static_cast<float>(done) / static_cast<float>(length);
            strip.Steps.push_back({StepState::Current, share, done, length});
        }
    }
    return strip;
}

}  // namespace events::preparation
