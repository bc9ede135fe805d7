#include "gallery/events/LevelBubble.h"

#include "engine/tween/Targets.h"

namespace gallery {

namespace {

constexpr float Seconds = 0.25f;

}  // namespace

void LevelBubble::Fields(engine::Visitor& visit) {
    VISIT(_bubble, _button, _text);
}

void LevelBubble::OnLate(float) {
    const engine::Rect* cell = _level.Target.Get();
    if (cell && IsShown()) _bubble->SetWorldPosition(cell->GetNode().ToWorld(cell->Box().Center()));
}

void LevelBubble::ShowAnimation(bool isAnimated) {
    if (!_level.Target) return;
    _shown = _level.LevelId;
    _text->SetText(_shown);
    _bubble->SetActive(true);
    engine::Kill(_growth);  // or a bubble that is just closing would hide this one at its end
    _bubble->Scale = {0, 0};
    _growth = engine::Scale(*_bubble, 1, isAnimated ? Seconds : 0).Ease(engine::Ease::OutBack);
}

void LevelBubble::HideAnimation(bool isAnimated) {
    if (!IsShown()) return;
    _growth = engine::Scale(*_bubble, 0, isAnimated ? Seconds : 0).OnComplete([this] {
        _bubble->SetActive(false);
    });
}

}  // namespace gallery
