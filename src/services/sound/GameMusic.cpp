#include "services/sound/GameMusic.h"

#include "engine/assets/ShippedFiles.h"
#include "ui/sound/PlaybackController.h"

namespace services {

namespace {

constexpr float FadeOut = 1;
constexpr float FadeIn = 0;  // a fade would hide the first notes each time the piece starts again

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

/// Chooses the piece a moment later. On the way from an event's level to the event's screen the player passes
/// other screens, and the music should go on there.
void GameMusic::Choose() {
    constexpr float passing = 0.5f;
    Kill(_choice);
    _choice = engine::After(*this, passing, [this] { Begin(); }).Unscaled();
}

void GameMusic::Begin() {
    const Piece piece = Wanted();
    if (piece.Name() == _playing) return;
    if (ui::Playback().MusicMute()) {
        // Muted music goes on, and the old piece would be heard again before the new one begins.
        _playing.clear();
        return ui::Playback().StopCurrentMusicPlaylist();
    }
    const auto settings = piece.Get();
    const auto playlist =
        settings && !settings->Playlists.empty() ? settings->Playlists.front() : ui::MusicPlaylist();
    const auto& clips = playlist.AudioClipModels;
    // The file of a minute of music is too large to be read in one frame.
    engine::ReadAhead(clips.empty() ? std::string() : clips.front().AudioClip.Name(),
        *this,
        [this, playlist, name = piece.Name()] {
            const bool isPlaying = name == _playing;  // the piece was requested again while its file was read
            if (isPlaying || ui::Playback().MusicMute() || name != Wanted().Name()) return;
            _playing = name;
            ui::Playback().Music().PlayPlaylist(
                playlist, ui::SwitchPlaylistsTransitionType::FadeInFadeOut, FadeIn, FadeOut);
        });
}

}  // namespace services
