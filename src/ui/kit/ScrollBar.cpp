#include "ui/kit/ScrollBar.h"

#include "engine/draw/Camera.h"

#include <algorithm>

namespace ui {

void ScrollBar::Fields(engine::Visitor& visit) {
    VISIT(_scroll, _handle, _fadeTop, _fadeBottom);
}

void ScrollBar::OnLate(float) {
    const float all = _scroll->Content->Height();
    const float seen = _scroll->Get<engine::Rect>()->Height();
    const bool isNeeded = all > seen + 0.5f;
    auto& group = *Get<engine::CanvasGroup>();
    group.Alpha = isNeeded ? 1 : 0;
    group.BlocksTouches = isNeeded;
    // The scroll position: 1 is the top of the content.
    const float position = isNeeded ? std::clamp(_scroll->Position().Y, 0.0f, 1.0f) : 0;
    const float share = isNeeded ? std::max(seen / all, 0.15f) : 1;
    const float bottom = (1 - share) * position;
    _handle->Anchors = {{0, bottom}, {1, bottom + share}};
    if (_fadeTop) _fadeTop->SetActive(isNeeded && position < 0.99f);
    if (_fadeBottom) _fadeBottom->SetActive(isNeeded && position > 0.01f);
}

void ScrollBar::OnPointerDown(engine::PointerEvent& event) {
    event.MayClick = false;  // or the caret in the text would go there
    Follow(event);
}

void ScrollBar::Follow(const engine::PointerEvent& event) {
    const engine::Rect& rect = *Get<engine::Rect>();
    const float share = _handle->Anchors.Max.Y - _handle->Anchors.Min.Y;
    if (share >= 1) return;
    const float finger = (engine::FromScreen(rect, event.Position).Y - rect.Box().Y) / rect.Height();
    _scroll->SetPosition({_scroll->Position().X, std::clamp((finger - share / 2) / (1 - share), 0.0f, 1.0f)});
}

}  // namespace ui
