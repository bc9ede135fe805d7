#pragma once

#include "engine/assets/Assets.h"
#include "engine/base/Curve.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace ui {

struct EmojiPart {
    void Fields(engine::Visitor& visit);

    std::string Name;
    std::shared_ptr<const engine::Sprite> Picture;
    engine::Vec2 Pos;  // the middle of the part, measured from the middle of the emoji
    float Turn = 0;    // how far the part is turned, in degrees
    bool IsMirrored = false;
    bool IsSeen = true;
    bool IsInFace = false;  // the part moves and grows with the face; the face is the first part
};

enum class EmojiChange { X, Y, Turn, Width, Height, Seen };
engine::InCamelCase Names(EmojiChange);

/// One movement of some parts. Its values are relative to their places at rest.
struct EmojiMove {
    void Fields(engine::Visitor& visit);

    float From = 0, To = 0;  // the movement's start and end, in seconds of the animation
    std::vector<std::string> Parts;
    EmojiChange What = EmojiChange::X;
    float Value = 0;
    engine::Curve Ease = engine::Ease::InOutSine;
};

struct QuellEmoji {
    void Fields(engine::Visitor& visit);

    int Id = 0;
    std::string Name;
    float Seconds = 1;
    std::vector<EmojiPart> Parts;  // drawn in this order
    std::vector<EmojiMove> Act;
    engine::Curve Ease = engine::Ease::Linear;  // of the animation as a whole
};

/// All emoji: assets/gallery/emoji/emojis.xml.
struct QuellEmojis {
    void Fields(engine::Visitor& visit) { VISIT(Emojis); }
    const QuellEmoji* Find(int id) const;

    std::vector<QuellEmoji> Emojis;
};

/// An emoji with a short animation. It is built from the parts in its record.
class EmojiFace final : public engine::Component {
public:
    /// Shows an emoji, or nothing if it is null. The caller owns the record that contains the emoji, and must
    /// keep it.
    void Show(const QuellEmoji* emoji);
    /// Plays the animation from its beginning.
    engine::Tween PlayAnimation(std::function<void()> onComplete = {});

private:
    void Rest();
    engine::Tween Lead(engine::Node& part, const EmojiPart& rest, const EmojiMove& move);

    const QuellEmoji* _emoji = nullptr;
    std::vector<engine::Ref<engine::Node>> _parts;
    engine::Tween _act;
};

}  // namespace ui
