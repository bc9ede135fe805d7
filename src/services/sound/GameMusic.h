#pragma once

#include "engine/assets/Assets.h"
#include "engine/base/Ref.h"
#include "ui/sound/SoundSettings.h"

namespace services {

/// The music behind the place where the player is. It fades over where the next place has another piece, and
/// isn't even loaded while music is switched off.
///   core::ProjectContext::GetInstance<GameMusic>()->Play(piece);
class GameMusic final : public engine::Tracked {
public:
    using Piece = engine::Lazy<ui::SoundEngineSettingsScriptable>;  // its first playlist is the music

    GameMusic();

    /// A piece that plays already goes on.
    void Play(const Piece& piece);

private:
    void Begin();

    Piece _piece;
    bool _isWaiting = false;  // for a moment at which it can be heard
};

}  // namespace services
