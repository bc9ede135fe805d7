#include "ui/sound/BaseMusicController.h"

#include "ui/sound/PlaylistPlayback.h"
#include "ui/sound/SoundSettings.h"

#include <utility>

namespace ui {

struct BaseMusicController::Current {
    std::string Id;
    std::unique_ptr<IPlaylistPlayback> Playback;
    float FadeInDurationSeconds = 0;
    std::size_t Clips = 0;
    std::size_t Unheard = 0;  // clips in a row that can't be played
    bool IsFadingOut = false;

    // One that can be played comes within two passes, even if the playlist is shuffled.
    bool CanBeHeard() const { return Unheard < 2 * Clips; }
};

BaseMusicController::BaseMusicController(BaseMixerController& mixer) : _mixer(mixer) {}
BaseMusicController::~BaseMusicController() = default;

void BaseMusicController::UpdateMute(bool mute) {
    _mute = mute;
    constexpr float returnSeconds = 1;  // after an ad it comes back softly
    _mixer.SetCategoryMute(AudioCategory::Music, mute, returnSeconds);
}

void BaseMusicController::PlayPlaylist(const MusicPlaylist& playlist,
    SwitchPlaylistsTransitionType type,
    float fadeInDurationSeconds,
    float fadeOutDurationSeconds) {
    const bool isFadingOut = _currentMusicPlaylist && _currentMusicPlaylist->IsFadingOut;
    _currentMusicFadedOutCallback = nullptr;
    switch (type) {
    case SwitchPlaylistsTransitionType::Instant:
        StopCurrentMusicPlaylist();
        MakeCurrent(playlist, fadeInDurationSeconds);
        break;
    case SwitchPlaylistsTransitionType::Crossfade:
        if (!isFadingOut) FadeOutCurrentMusicPlaylist(fadeOutDurationSeconds, {});
        MakeCurrent(playlist, fadeInDurationSeconds);
        break;
    case SwitchPlaylistsTransitionType::FadeInFadeOut:
        _currentMusicFadedOutCallback = [this, playlist, fadeInDurationSeconds] {
            MakeCurrent(playlist, fadeInDurationSeconds);
        };
        if (!isFadingOut) FadeOutCurrentMusicPlaylist(fadeOutDurationSeconds, {});
        break;
    }
}

void BaseMusicController::StopCurrentMusicPlaylist() {
    _currentMusicFadedOutCallback = nullptr;
    if (const auto stopped = std::exchange(_currentMusicPlaylist, nullptr)) _mixer.StopAll(stopped->Id);
}

void BaseMusicController::FadeOutCurrentMusicPlaylist(float fadeOutDurationSeconds, Callback callback) {
    const auto onEnd =
        [this, playlist = std::weak_ptr(_currentMusicPlaylist), callback = std::move(callback)] {
            if (callback) callback();
            // Another playlist may have taken over while this one faded.
            if (playlist.lock() != _currentMusicPlaylist) return;
            if (_currentMusicPlaylist) _currentMusicPlaylist->IsFadingOut = false;
            if (const auto next = std::exchange(_currentMusicFadedOutCallback, nullptr)) next();
        };
    // Nothing is heard without a playlist, or after an earlier fade-out.
    const auto fading = _currentMusicPlaylist;
    if (!fading || _mixer.GetPlayingSounds(fading->Id) == 0) return onEnd();
    fading->IsFadingOut = true;
    _mixer.StopAll(fading->Id, fadeOutDurationSeconds, onEnd);
}

void BaseMusicController::MakeCurrent(const MusicPlaylist& playlist, float fadeInDurationSeconds) {
    _currentMusicPlaylist = nullptr;
    if (playlist.AudioClipModels.empty()) return;
    _currentMusicPlaylist = std::make_shared<Current>(
        Current{playlist.Id, MakePlayback(playlist), fadeInDurationSeconds, playlist.AudioClipModels.size()});
    PlayNext();
}

void BaseMusicController::PlayNext() {
    const auto onFinished = [this, playlist = std::weak_ptr(_currentMusicPlaylist)] {
        const auto mine = playlist.lock();
        if (!mine || mine != _currentMusicPlaylist || mine->IsFadingOut) return;
        if (mine->CanBeHeard()) PlayNext();
    };
    Current& current = *_currentMusicPlaylist;
    const bool isHeard = _mixer.Play(current.Id,
        current.Playback->Next(),
        _mute,
        AudioCategory::Music,
        {.OnPlaySoundFinished = onFinished},
        current.FadeInDurationSeconds);
    current.Unheard = isHeard ? 0 : current.Unheard + 1;
}

}  // namespace ui
