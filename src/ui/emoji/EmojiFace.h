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
    engine::Vec2 Pos;  // its middle, from the emoji's
    float Turn = 0;    // degrees
    bool IsMirrored = false;
    bool IsSeen = true;
    bool IsInFace = false;  // moves and grows with it
};

enum class EmojiChange { X, Y, Turn, Width, Height, Seen };
engine::InCamelCase Names(EmojiChange);

/// Leads parts to a value that counts from rest.
struct EmojiMove {
    void Fields(engine::Visitor& visit);

    float From = 0, To = 0;  // seconds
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
    std::vector<EmojiPart> Parts;  // from the lowest up
    std::vector<EmojiMove> Act;
};

/// All that there are: assets/emoji/emojis.xml.
struct QuellEmojis {
    void Fields(engine::Visitor& visit) { VISIT(Emojis); }
    const QuellEmoji* Find(int id) const;

    std::vector<QuellEmoji> Emojis;
};

/// A face with a little act of its own. It is put together from its rows.
class EmojiFace final : public engine::Component {
public:
    /// None: an empty place. Whoever shows one holds the QuellEmojis that it belongs to.
    void Show(const QuellEmoji* emoji);
    /// From rest, whatever it did before.
    engine::Tween PlayAnimation(std::function<void()> onComplete = {});

private:
    void Rest();
    engine::Tween Lead(engine::Node& part, const EmojiPart& rest, const EmojiMove& move);

    const QuellEmoji* _emoji = nullptr;
    std::vector<engine::Ref<engine::Node>> _parts;
    engine::Tween _act;
};

}  // namespace ui
