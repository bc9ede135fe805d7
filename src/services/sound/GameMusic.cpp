#include "services/sound/GameMusic.h"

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
    _isWaiting = false;
    const auto settings = _piece.Get();
    const ui::MusicPlaylist silence;
    ui::Playback().Music().PlayPlaylist(
        settings && !settings->Playlists.empty() ? settings->Playlists.front() : silence,
        ui::SwitchPlaylistsTransitionType::FadeInFadeOut,
        FadeIn,
        FadeOut);
}

}  // namespace services
