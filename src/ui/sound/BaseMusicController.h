#pragma once

#include "ui/sound/BaseMixerController.h"

#include <functional>
#include <memory>

namespace ui {

struct MusicPlaylist;

enum class SwitchPlaylistsTransitionType { Instant, Crossfade, FadeInFadeOut };

/// Plays one playlist at a time, and changes to another one. If several changes are requested during a
/// fade-out, the last one is used.
class BaseMusicController {
public:
    using Callback = std::function<void()>;

    explicit BaseMusicController(BaseMixerController& mixer);
    ~BaseMusicController();

    void UpdateMute(bool mute);
    /// Plays this playlist instead of the present one. Each of its clips fades in, unless the change is
    /// instant. If no clip can be played, there is silence.
    void PlayPlaylist(const MusicPlaylist& playlist,
        SwitchPlaylistsTransitionType type = SwitchPlaylistsTransitionType::Instant,
        float fadeInDurationSeconds = 0,
        float fadeOutDurationSeconds = 0);
    void StopCurrentMusicPlaylist();
    /// Fades the music out. The callback is called when the music has ended, or at once if there is no music.
    /// If the music is stopped before, the callback isn't called.
    void FadeOutCurrentMusicPlaylist(float fadeOutDurationSeconds, Callback callback);

private:
    struct Current;

    void MakeCurrent(const MusicPlaylist& playlist, float fadeInDurationSeconds);
    void PlayNext();

    BaseMixerController& _mixer;
    bool _mute = false;
    // The present playlist. When a clip ends, its callback checks that the clip's playlist is still this one.
    std::shared_ptr<Current> _currentMusicPlaylist;
    /// The change to another playlist, which waits for the end of the fade-out.
    Callback _currentMusicFadedOutCallback;
};

}  // namespace ui
