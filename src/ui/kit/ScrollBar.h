#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/input/PointerEvents.h"
#include "engine/input/ScrollView.h"

namespace ui {

/// Tells which part of a tall content is seen, and lets the finger pull it along. It hides while all of the
/// content fits.
class ScrollBar final : public engine::Component, public engine::PointerDown, public engine::Drag {
public:
    using Needs = engine::With<engine::Rect, engine::CanvasGroup>;
    void Fields(engine::Visitor& visit);

    void OnLate(float) override;
    void OnPointerDown(engine::PointerEvent& event) override { Follow(event); }
    void OnDrag(engine::PointerEvent& event) override { Follow(event); }

private:
    void Follow(const engine::PointerEvent& event);

    engine::Ref<engine::ScrollView> _scroll;
    engine::Ref<engine::Rect> _handle;  // stretched over this rectangle
    // Cover the edges beyond which there is more.
    engine::Ref<engine::Node> _fadeTop, _fadeBottom;
};

}  // namespace ui
