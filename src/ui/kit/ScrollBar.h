#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/input/PointerEvents.h"
#include "engine/input/ScrollView.h"

namespace ui {

/// Shows which part of a tall content is visible, and can be dragged. Hidden while the whole content fits.
class ScrollBar final : public engine::Component, public engine::PointerDown, public engine::Drag {
public:
    using Needs = engine::With<engine::Rect, engine::CanvasGroup>;
    void Fields(engine::Visitor& visit);

    void OnLate(float) override;
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override { Follow(event); }

private:
    void Follow(const engine::PointerEvent& event);

    engine::Ref<engine::ScrollView> _scroll;
    engine::Ref<engine::Rect> _handle;  // covers the part of the bar that stands for the visible content
    // Soft edges at the top and at the bottom of the visible part. Each is shown while more content follows
    // there.
    engine::Ref<engine::Node> _fadeTop, _fadeBottom;
};

}  // namespace ui
