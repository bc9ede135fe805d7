#pragma once

#include "ui/sound/BaseMixerController.h"

#include <functional>
#include <memory>
#include <string>

namespace ui {

struct MusicPlaylist;

enum class SwitchPlaylistsTransitionType { Instant, Crossfade, FadeInFadeOut };

/// One playlist at a time, and the way from one to the next. Of several switches asked for during a fade-out
/// the last one counts.
class BaseMusicController {
public:
    using Callback = std::function<void()>;

    explicit BaseMusicController(BaseMixerController& mixer);
    ~BaseMusicController();

    void UpdateMute(bool mute);
    /// Every clip of the playlist fades in. A playlist without clips that can be played is silence.
    void PlayPlaylist(const MusicPlaylist& playlist,
        SwitchPlaylistsTransitionType type = SwitchPlaylistsTransitionType::Instant,
        float fadeInDurationSeconds = 0,
        float fadeOutDurationSeconds = 0);
    void StopCurrentMusicPlaylist();
    /// The callback runs when nothing is heard any more: at once if nothing is, never after a stop.
    void FadeOutCurrentMusicPlaylist(float fadeOutDurationSeconds, Callback callback);

private:
    struct Current;

    void MakeCurrent(const MusicPlaylist& playlist, float fadeInDurationSeconds);
    void PlayNext();

    BaseMixerController& _mixer;
    bool _mute = false;
    std::shared_ptr<Current> _currentMusicPlaylist;  // late ends of clips ask whether theirs still is the one
    Callback _currentMusicFadedOutCallback;          // the switch that waits for the end of the fade-out
};

}  // namespace ui
