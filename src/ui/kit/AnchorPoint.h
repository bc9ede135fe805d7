#pragma once

#include "engine/base/Event.h"
#include "engine/layout/Rect.h"

#include <array>

namespace ui {

/// Marks a place that others follow, such as a hint beside a button that moves.
class AnchorPoint final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect>;

    /// Raised at most once a frame, when the rectangle has another place, size or turn on the screen.
    engine::Event<> HasChanged;
    engine::Rect& AnchorTransform() const { return *Get<engine::Rect>(); }
    /// Raises the event in this frame even if nothing has moved.
    void MarkDirty() { _isDirty = true; }

    void OnLate(float) override;

private:
    std::array<engine::Vec2, 4> _corners;
    bool _isDirty = true;
};

}  // namespace ui
