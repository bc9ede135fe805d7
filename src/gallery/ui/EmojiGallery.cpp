#include "gallery/ui/EmojiGallery.h"

#include "engine/layout/Rect.h"
#include "engine/run/Routine.h"

namespace gallery {

void EmojiGallery::Fields(engine::Visitor& visit) {
    VISIT(_emojis, _badge, _faces);
}

void EmojiGallery::OnStart() {
    PlayNext();
    for (const ui::QuellEmoji& emoji : _emojis->Emojis) {
        engine::Node& cell = _faces->Add(emoji.Name);
        cell.Add<engine::Rect>();
        engine::Node& middle = cell.Add("middle");
        middle.Add<engine::Rect>();
        auto& face = middle.Add<ui::EmojiFace>();
        face.Show(&emoji);
        engine::Run(face, [&face, seconds = emoji.Seconds]() -> engine::Routine {
            for (;;) {
                face.PlayAnimation();
                co_await engine::Seconds(seconds + 1);
            }
        });
    }
}

void EmojiGallery::PlayNext() {
    const ui::QuellEmoji& emoji = _emojis->Emojis[_next++ % _emojis->Emojis.size()];
    _badge->Initialize({.EmojiId = emoji.Id, .Text = emoji.Name, .SubText = _next % 2 ? "+2" : ""});
    _badge->PlayAnimation().OnComplete([this] { PlayNext(); });
}

}  // namespace gallery
