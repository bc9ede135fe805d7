#pragma once

#include "ui/emoji/QuellEmojiElement.h"

namespace gallery {

/// Plays the animations of all emoji again and again: ./play --open emoji_gallery
class EmojiGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    void PlayNext();

    std::shared_ptr<const ui::QuellEmojis> _emojis;
    engine::Ref<ui::QuellEmojiElement> _badge;
    engine::Ref<engine::Node> _faces;
    std::size_t _next = 0;
};

}  // namespace gallery
