#include "services/sound/GameMusic.h"

#include "engine/assets/ShippedFiles.h"
#include "ui/sound/PlaybackController.h"

namespace services {

namespace {

constexpr float FadeIn = 2;
constexpr float FadeOut = 1;

}  // namespace

GameMusic::GameMusic() {
    ui::Playback().OnMusicMuteChanged.Add(*this, [this](bool) { Begin(); });
}

void GameMusic::Play(const Piece& piece) {
    if (piece.Name() == _piece.Name()) return;
    _piece = piece;
    _isWaiting = true;
    Begin();
}

void GameMusic::Begin() {
    if (!_isWaiting || ui::Playback().MusicMute()) return;
    const auto settings = _piece.Get();
    const auto playlist =
        settings && !settings->Playlists.empty() ? settings->Playlists.front() : ui::MusicPlaylist();
    const auto& clips = playlist.AudioClipModels;
    // A minute of music is too large a file to be read within a frame.
    engine::ReadAhead(clips.empty() ? std::string() : clips.front().AudioClip.Name(),
        *this,
        [this, playlist, piece = _piece.Name()] {
            if (!_isWaiting || ui::Playback().MusicMute() || piece != _piece.Name()) return;
            _isWaiting = false;
            ui::Playback().Music().PlayPlaylist(
                playlist, ui::SwitchPlaylistsTransitionType::FadeInFadeOut, FadeIn, FadeOut);
        });
}

}  // namespace services
