#pragma once

#include "engine/assets/Assets.h"
#include "engine/base/Ref.h"
#include "engine/tween/Tween.h"
#include "ui/sound/SoundSettings.h"

#include <string>
#include <string_view>

namespace services {

/// The music of the present screen. If the next screen has another piece, the old one fades. While music is
/// switched off, no piece is loaded.
///   core::ProjectContext::GetInstance<GameMusic>()->Play(piece);
class GameMusic final : public engine::Tracked {
public:
    using Piece = engine::Lazy<ui::SoundEngineSettingsScriptable>;  // the first playlist in it is the music

    GameMusic();

    /// Sets the scene's music. If the same piece plays already, it goes on.
    void Play(const Piece& piece);
    /// Replaces the scene's music, for example by that of a live event, until this is called with an empty
    /// name or the scene ends.
    void PlayInstead(std::string_view piece);

private:
    const Piece& Wanted() const { return _instead ? _instead : _ofScene; }
    void Choose();
    void Begin();

    Piece _ofScene, _instead;
    std::string _playing;  // the name of the present piece
    engine::Tween _choice{};
};

}  // namespace services
