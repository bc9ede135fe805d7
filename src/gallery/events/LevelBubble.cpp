#include "gallery/events/LevelBubble.h"

#include "engine/tween/Targets.h"

namespace gallery {

namespace {

constexpr float Seconds = 0.25f;

}  // namespace

void LevelBubble::Fields(engine::Visitor& visit) {
    VISIT(_bubble, _button, _text);
}

void LevelBubble::ShowAnimation(bool isAnimated) {
    if (!_level.Target) return;
    _shown = _level.LevelId;
    _text->SetText(_shown);
    _bubble->SetActive(true);
    _bubble->SetWorldPosition(_level.Target->GetNode().ToWorld(_level.Target->Box().Center()));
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
