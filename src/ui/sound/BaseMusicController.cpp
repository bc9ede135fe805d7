#include "ui/sound/BaseMusicController.h"

#include "engine/base/Random.h"
#include "ui/sound/SoundSettings.h"

#include <utility>

namespace ui {

namespace {

/// Makes a random order in which no clip keeps its place (Sattolo's algorithm).
void Shuffle(std::vector<AudioClipModel>& clips) {
    for (std::size_t i = clips.size(); i-- > 1;) {
        std::swap(clips[i], clips[engine::Random().Int(0, static_cast<int>(i))]);
    }
}

}  // namespace

struct BaseMusicController::Current {
    MusicPlaylist Playlist;
    float FadeInDurationSeconds = 0;
    // The index of the next clip. After the last clip all clips come again, in a new order if the playlist is
    // shuffled.
    std::size_t Next = 0;
    std::size_t Unheard = 0;  // number of clips in a row that couldn't be played
    bool IsFadingOut = false;

    const AudioClipModel& TakeNext() {
        auto& clips = Playlist.AudioClipModels;
        if (Next == 0 && Playlist.ShuffleClips) Shuffle(clips);
        return clips[std::exchange(Next, (Next + 1) % clips.size())];
    }
    // False when every clip of the playlist was tried and none could be played. In a shuffled playlist that
    // can take twice as many attempts as there are clips.
    bool CanBeHeard() const { return Unheard < 2 * Playlist.AudioClipModels.size(); }
};

BaseMusicController::BaseMusicController(BaseMixerController& mixer) : _mixer(mixer) {}
BaseMusicController::~BaseMusicController() = default;

void BaseMusicController::UpdateMute(bool mute) {
    _mute = mute;
    _mixer.SetCategoryMute(AudioCategory::Music, mute);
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
        MakeCurrent(playlist, 0);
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
    if (const auto stopped = std::exchange(_currentMusicPlaylist, nullptr))
        _mixer.StopAll(stopped->Playlist.Id);
}

void BaseMusicController::FadeOutCurrentMusicPlaylist(float fadeOutDurationSeconds, Callback callback) {
    const auto onEnd =
        [this, playlist = std::weak_ptr(_currentMusicPlaylist), callback = std::move(callback)] {
            if (callback) callback();
            // Another playlist may have started while this one faded.
            if (playlist.lock() != _currentMusicPlaylist) return;
            if (_currentMusicPlaylist) _currentMusicPlaylist->IsFadingOut = false;
            if (const auto next = std::exchange(_currentMusicFadedOutCallback, nullptr)) next();
        };
    // Without a playlist, or after an earlier fade-out, there is no music that could fade.
    const auto fading = _currentMusicPlaylist;
    if (!fading || _mixer.GetPlayingSounds(fading->Playlist.Id) == 0) return onEnd();
    fading->IsFadingOut = true;
    _mixer.StopAll(fading->Playlist.Id, fadeOutDurationSeconds, onEnd);
}

void BaseMusicController::MakeCurrent(const MusicPlaylist& playlist, float fadeInDurationSeconds) {
    _currentMusicPlaylist = nullptr;
    if (playlist.AudioClipModels.empty()) return;
    _currentMusicPlaylist = std::make_shared<Current>(Current{playlist, fadeInDurationSeconds});
    PlayNext();
}

void BaseMusicController::PlayNext() {
    const auto onFinished = [this, playlist = std::weak_ptr(_currentMusicPlaylist)] {
        const auto mine = playlist.lock();
        if (!mine || mine != _currentMusicPlaylist || mine->IsFadingOut) return;
        if (mine->CanBeHeard()) PlayNext();
    };
    Current& current = *_currentMusicPlaylist;
    const bool isHeard = _mixer.Play(current.Playlist.Id,
        current.TakeNext(),
        _mute,
        AudioCategory::Music,
        {.OnPlaySoundFinished = onFinished},
        current.FadeInDurationSeconds);
    current.Unheard = isHeard ? 0 : current.Unheard + 1;
}

}  // namespace ui
