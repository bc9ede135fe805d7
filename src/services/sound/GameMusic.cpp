#include "services/sound/GameMusic.h"

#include "engine/assets/ShippedFiles.h"
#include "ui/sound/PlaybackController.h"

namespace services {

namespace {

constexpr float FadeOut = 1;
constexpr float FadeIn = 0;  // it would swallow the first notes, each time the piece comes round

}  // namespace

GameMusic::GameMusic() {
    ui::Playback().OnMusicMuteChanged.Add(*this, [this](bool) { Choose(); });
}

void GameMusic::Play(const Piece& piece) {
    _ofScene = piece;
    _instead = {};
    Choose();
}

void GameMusic::PlayInstead(std::string_view piece) {
    _instead = Piece(std::string(piece));
    Choose();
}

/// On the way from an event's level to its screen the player passes other places.
void GameMusic::Choose() {
    constexpr float passing = 0.5f;
    Kill(_choice);
    _choice = engine::After(*this, passing, [this] { Begin(); }).Unscaled();
}

void GameMusic::Begin() {
    const Piece piece = Wanted();
    if (piece.Name() == _playing || ui::Playback().MusicMute()) return;
    const auto settings = piece.Get();
    const auto playlist =
        settings && !settings->Playlists.empty() ? settings->Playlists.front() : ui::MusicPlaylist();
    const auto& clips = playlist.AudioClipModels;
    // A minute of music is too large a file to be read within a frame.
    engine::ReadAhead(clips.empty() ? std::string() : clips.front().AudioClip.Name(),
        *this,
        [this, playlist, name = piece.Name()] {
            const bool isPlaying = name == _playing;  // it was asked for again while its file was read
            if (isPlaying || ui::Playback().MusicMute() || name != Wanted().Name()) return;
            _playing = name;
            ui::Playback().Music().PlayPlaylist(
                playlist, ui::SwitchPlaylistsTransitionType::FadeInFadeOut, FadeIn, FadeOut);
        });
}

}  // namespace services
