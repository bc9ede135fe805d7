#include "ui/emoji/QuellEmojiElement.h"

#include "engine/layout/LayoutPass.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <algorithm>
#include <utility>

namespace ui {

void QuellEmojiElement::Fields(engine::Visitor& visit) {
    VISIT(_emojis,
        _root,
        _face,
        _text,
        _subText,
        _particles,
        _duration,
        _delayBeforeParticles,
        _minScale,
        _animationCurveShow);
}

void QuellEmojiElement::Initialize(QuellEmojiData data) {
    _data = std::move(data);
    _face->Show(_emojis->Find(_data.EmojiId));
    _text->SetText(_data.Text);
    _subText->GetNode().Parent()->SetActive(!_data.SubText.empty());
    _subText->SetText(_data.SubText);
}

void QuellEmojiElement::FitHeight() {
    engine::Node& node = GetNode();
    node.Scale = {1, 1};
    if (_data.AreaHeight <= 0) return;
    engine::LayOutNow(engine::RectOf(node));
    const float scale = std::min(1.0f, _data.AreaHeight / engine::RectOf(node).Height());
    node.Scale = {scale, scale};
}

engine::Tween QuellEmojiElement::Appear() {
    GetNode().SetActive(true);
    FitHeight();
    engine::Node& root = _root->GetNode();
    root.Scale = {_minScale, _minScale};
    _root->Alpha = 0;
    engine::Sequence show(*this);
    show.Append(engine::Scale(root, 1, _duration).Ease(_animationCurveShow))
        .Join(engine::Fade(*_root, 1, _duration).Ease(_animationCurveShow));
    if (_particles && _data.ShowParticles) {
        show.CallAt(_delayBeforeParticles, [this] { _particles->Play(); });
    }
    return show;
}

engine::Tween QuellEmojiElement::Vanish() {
    return engine::Sequence(*this)
        .Append(engine::Scale(_root->GetNode(), _minScale, _duration).Ease(engine::Ease::InOutSine))
        .Join(engine::Fade(*_root, 0, _duration).Ease(engine::Ease::InOutSine));
}

void QuellEmojiElement::SwitchOff() {
    // When one animation ends, the next one may have begun already.
    if (!_play.Active()) GetNode().SetActive(false);
}

engine::Tween QuellEmojiElement::PlayAnimation(std::function<void()> onComplete) {
    engine::Kill(_play);
    return _play = engine::Sequence(*this)
                       .Append(Appear())
                       .Append(_face->PlayAnimation(std::move(onComplete)))
                       .Append(Vanish())
                       .OnKill(engine::Guard(*this, [this] { SwitchOff(); }));
}

engine::Tween QuellEmojiElement::ShowAnimation() {
    engine::Kill(_play);
    return _play = Appear();
}

engine::Tween QuellEmojiElement::HideAnimation() {
    // The next animation is there before the last one ends, so the badge isn't switched off in between.
    engine::Kill(std::exchange(_play, Vanish().OnKill(engine::Guard(*this, [this] { SwitchOff(); }))));
    return _play;
}

}  // namespace ui
