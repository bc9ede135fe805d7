#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Particles.h"
#include "ui/emoji/EmojiFace.h"

namespace ui {

struct QuellEmojiData {
    int EmojiId = 1;
    std::string Text;          // in reading order
    std::string SubText = {};  // a second line; none: without it
    bool ShowParticles = true;
    float AreaHeight = 0;  // a higher badge shrinks until it fits; 0: any height
};

/// A small festive card: an emoji above a pill with a short text. It pops up, the emoji does its act, and it
/// shrinks away. From kit/emoji_badge, whose width bounds the texts:
///   _badge->Initialize({.EmojiId = 7, .Text = "No mistakes!"});  _badge->PlayAnimation();
class QuellEmojiElement final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Initialize(QuellEmojiData data);
    /// `onComplete` runs when the act is over, before the card goes.
    engine::Tween PlayAnimation(std::function<void()> onComplete = {});

private:
    void FitHeight();

    std::shared_ptr<const QuellEmojis> _emojis;
    engine::Ref<engine::CanvasGroup> _root;
    engine::Ref<EmojiFace> _face;
    engine::Ref<core::LocalizedSdfTextField> _text, _subText;
    engine::Ref<engine::Particles> _particles;

    QuellEmojiData _data;
    engine::Tween _play;
};

}  // namespace ui
