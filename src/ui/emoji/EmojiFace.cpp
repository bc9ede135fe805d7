#include "ui/emoji/EmojiFace.h"

#include "engine/draw/Image.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <algorithm>
#include <utility>

namespace ui {

namespace {

/// Stands for the whole emoji: an animation of the part "emoji" moves all parts together.
const EmojiPart WholeFace{.Name = "emoji"};

}  // namespace

void EmojiPart::Fields(engine::Visitor& visit) {
    VISIT(Name, Picture, Pos, Turn, IsMirrored, IsSeen, IsInFace);
}

void EmojiMove::Fields(engine::Visitor& visit) {
    VISIT(From, To, Parts, What, Value, Ease);
}

void QuellEmoji::Fields(engine::Visitor& visit) {
    VISIT(Id, Name, Seconds, Parts, Act, Ease);
}

const QuellEmoji* QuellEmojis::Find(int id) const {
    const auto found = std::ranges::find(Emojis, id, &QuellEmoji::Id);
    return found == Emojis.end() ? nullptr : &*found;
}

void EmojiFace::Show(const QuellEmoji* emoji) {
    if (emoji == _emoji) return;
    engine::Kill(_act);
    for (const auto& part : std::exchange(_parts, {})) {
        if (part) engine::Destroy(*part);
    }
    _emoji = emoji;
    if (!emoji) return;
    for (const EmojiPart& part : emoji->Parts) {
        engine::Node& parent = part.IsInFace ? *_parts.front() : GetNode();
        engine::Node& made = parent.Add(part.Name);
        made.Add<engine::Image>().SetSprite(part.Picture);
        engine::RectOf(made).SizeDelta = part.Picture->Size;
        _parts.push_back(made);
    }
    Rest();
}

void EmojiFace::Rest() {
    GetNode().Rotation = 0;
    for (std::size_t i = 0; i < _parts.size(); ++i) {
        const EmojiPart& rest = _emoji->Parts[i];
        engine::Node& part = *_parts[i];
        engine::RectOf(part).Pos = rest.IsInFace ? rest.Pos - _emoji->Parts.front().Pos : rest.Pos;
        part.Rotation = rest.Turn;
        part.Scale = {rest.IsMirrored ? -1.0f : 1.0f, 1};
        auto& image = *part.Get<engine::Image>();
        image.SetColor(image.Color.WithAlpha(rest.IsSeen ? 1 : 0));
    }
}

engine::Tween EmojiFace::Lead(engine::Node& part, const EmojiPart& rest, const EmojiMove& move) {
    const float seconds = move.To - move.From;
    engine::Rect& rect = engine::RectOf(part);
    switch (move.What) {
    case EmojiChange::X:
        return engine::MoveX(rect, rect.Pos.X + move.Value, seconds);
    case EmojiChange::Y:
        return engine::MoveY(rect, rect.Pos.Y + move.Value, seconds);
    case EmojiChange::Turn:
        return engine::Rotate(part, rest.Turn + move.Value, seconds, engine::Turn::Written);
    case EmojiChange::Width:
        return engine::ScaleX(part, rest.IsMirrored ? -move.Value : move.Value, seconds);
    case EmojiChange::Height:
        return engine::ScaleY(part, move.Value, seconds);
    case EmojiChange::Seen:
        return engine::Fade(*part.Get<engine::Image>(), move.Value, seconds);
    }
    return {};
}

engine::Tween EmojiFace::PlayAnimation(std::function<void()> onComplete) {
    engine::Kill(_act);
    engine::Sequence act(*this);
    if (_emoji) {
        Rest();
        for (const EmojiMove& move : _emoji->Act) {
            for (const std::string& name : move.Parts) {
                const auto at = std::ranges::find(_emoji->Parts, name, &EmojiPart::Name);
                const bool isPart = at != _emoji->Parts.end();
                engine::Node& part = isPart ? *_parts[at - _emoji->Parts.begin()] : GetNode();
                act.Insert(move.From, Lead(part, isPart ? *at : WholeFace, move).Ease(move.Ease));
            }
        }
        // The animation's length includes a pause at the end.
        act.Insert(0, engine::After(*this, _emoji->Seconds, [] {})).Ease(_emoji->Ease);
    }
    act.OnComplete(std::move(onComplete));
    return _act = act;
}

}  // namespace ui
