#pragma once

#include "engine/assets/Assets.h"
#include "engine/base/Ref.h"
#include "engine/tween/Tween.h"
#include "ui/sound/SoundSettings.h"

#include <string>
#include <string_view>

namespace services {

/// The music behind the place where the player is. The old piece fades where the next place has another one,
/// and none is even loaded while music is switched off.
///   core::ProjectContext::GetInstance<GameMusic>()->Play(piece);
class GameMusic final : public engine::Tracked {
public:
    using Piece = engine::Lazy<ui::SoundEngineSettingsScriptable>;  // its first playlist is the music

    GameMusic();

    /// The scene's. A piece that plays already goes on.
    void Play(const Piece& piece);
    /// In place of the scene's, such as a live event's own; until there is none any more or the scene ends.
    void PlayInstead(std::string_view piece);

private:
    const Piece& Wanted() const { return _instead ? _instead : _ofScene; }
    void Choose();
    void Begin();

    Piece _ofScene, _instead;
    std::string _playing;  // the piece's name
    engine::Tween _choice{};
};

}  // namespace services
