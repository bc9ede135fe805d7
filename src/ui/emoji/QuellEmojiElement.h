#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Particles.h"
#include "ui/emoji/EmojiFace.h"

namespace ui {

struct QuellEmojiData {
    int EmojiId = 1;
    std::string Text;          // its letters are in reading order, also in Arabic
    std::string SubText = {};  // a second line; may be empty
    bool ShowParticles = true;
    float AreaHeight = 0;  // a badge that is higher than this is shown smaller; 0: no limit
};

/// A badge that praises the player: an emoji above a plate with a short text. It appears, plays the emoji's
/// animation, and vanishes. Its template is gallery/emoji_badge, whose width limits the texts:
///   _badge->Initialize({.EmojiId = 7, .Text = "No mistakes!"});  _badge->PlayAnimation();
class QuellEmojiElement final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Initialize(QuellEmojiData data);
    /// `onComplete` is called when the animation is over, before the badge vanishes.
    engine::Tween PlayAnimation(std::function<void()> onComplete = {});
    /// The first and the last step alone, for a badge that stays until code hides it.
    engine::Tween ShowAnimation();
    engine::Tween HideAnimation();

private:
    void FitHeight();
    engine::Tween Appear();
    engine::Tween Vanish();
    void SwitchOff();

    std::shared_ptr<const QuellEmojis> _emojis;
    engine::Ref<engine::CanvasGroup> _root;
    engine::Ref<EmojiFace> _face;
    engine::Ref<core::LocalizedSdfTextField> _text, _subText;
    engine::Ref<engine::Particles> _particles;
    float _duration = 0.3f;  // seconds in which the badge appears, and in which it vanishes
    float _delayBeforeParticles = 0.15f;
    float _minScale = 0.5f;  // the badge grows from this size, and shrinks to it
    engine::Curve _animationCurveShow{0.4f, 2.5f, 0.53f, 0.74f};

    QuellEmojiData _data;
    engine::Tween _play;
};

}  // namespace ui
