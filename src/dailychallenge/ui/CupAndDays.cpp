#include "dailychallenge/ui/CupAndDays.h"

#include <algorithm>

namespace dailychallenge {

void CupAndDays::Fields(engine::Visitor& visit) {
    VISIT(_cupShare, _leastDays, _above, _below);
}

void CupAndDays::OnResized() {
    const float height = engine::RectOf(GetNode()).Height();
    if (height <= 0) return;
    const float days = std::min(std::max(1 - _cupShare, _leastDays / height), 1.0f);
    for (const auto& rect : _above) rect->Anchors.Min.Y = days;
    for (const auto& rect : _below) rect->Anchors.Max.Y = days;
}

void ScaledContent::Fields(engine::Visitor& visit) {
    VISIT(_content, _share, _most);
}

void ScaledContent::OnResized() {
    const engine::Vec2 room = engine::RectOf(GetNode()).Size(), size = _content->Size();
    const float scale = std::min({_share * room.X / size.X, _share * room.Y / size.Y, _most});
    _content->GetNode().Scale = {scale, scale};
}

void DayGrid::ScaleDays() {
    // The usual size of a day's cell in units, and the largest factor by which it may grow.
    constexpr float usualWidth = 54, usualHeight = 60, largest = 1.4f;
    constexpr float highestTouch = 44;
    const engine::Vec2 room = Get<engine::Rect>()->Size();
    const float scale =
        std::clamp(std::min(room.X / Columns / usualWidth, room.Y / Rows / usualHeight), 1.0f, largest);
    for (const auto& day : GetNode().Children()) {
        day->Scale = {scale, scale};
        // On low screens the rows are closer than a finger needs, but none takes taps from the one above it.
        engine::RectOf(*day).SetHeight(std::min(highestTouch, room.Y / Rows / scale));
    }
}

}  // namespace dailychallenge
