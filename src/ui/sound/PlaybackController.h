#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"
#include "ui/sound/BaseMusicController.h"
#include "ui/sound/SoundSettings.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace ui {

/// The game's own sounds. The names are ids in `assets/sounds/game.xml`.
enum class SoundType { button_click, win, arrow_click, arrow_wrong, grid_toggle, hint, second_chance };
engine::AsWritten Names(SoundType);

/// The reasons why the game is silent. Sounds return when the last reason is removed.
enum class MuteReasonType { NotAvailable, DisabledInSettings, ShowingAds };
engine::AsWritten Names(MuteReasonType);

/// All sounds and music of the game, by id:
///   Playback().PlaySound(SoundType::button_click, {.OnPlaySoundFinished = [this] { Close(); }});
/// The game and its features add settings with the sounds for each id. Sounds and music are muted as long as
/// there is a reason for it.
class PlaybackController final : public engine::Tracked {
public:
    using Settings = std::shared_ptr<const SoundEngineSettingsScriptable>;

    PlaybackController();

    /// Raised with true when the first reason is added, and with false when the last one is removed.
    engine::Event<bool> OnSoundMuteChanged, OnMusicMuteChanged;
    bool SoundMute() const { return !_soundMuteReasons.empty(); }
    bool MusicMute() const { return !_musicMuteReasons.empty(); }
    void AddSoundMuteReason(SoundId reason);
    void RemoveSoundMuteReason(SoundId reason);
    void AddMusicMuteReason(SoundId reason);
    void RemoveMusicMuteReason(SoundId reason);

    void AddSettings(Settings settings);
    void RemoveSettings(const Settings& settings);

    /// The end of every sound is reported, even if nothing was heard because the id is unknown, the sound is
    /// muted, or it plays too often at once. The end isn't reported if the sound was stopped.
    void PlaySound(SoundId id, PlayOptions options = {});
    /// Plays a sound for something on this node. Below a FeatureScope the feature's own sounds are used
    /// first.
    void PlaySound(const engine::Node& from, SoundId id, PlayOptions options = {});
    void StopLastSound(SoundId id);
    void StopAllSounds(SoundId id);
    void StopAllSounds();
    int GetPlayingSounds(SoundId id) const;

    void PlayPlaylist(SoundId id);
    void StopCurrentMusicPlaylist() { _music.StopCurrentMusicPlaylist(); }
    /// The music: it plays playlists, and can fade from one to another.
    BaseMusicController& Music() { return _music; }

private:
    using Reasons = std::set<std::string, std::less<>>;

    static void AddReason(Reasons& reasons, SoundId reason, engine::Event<bool>& changed);
    static void RemoveReason(Reasons& reasons, SoundId reason, engine::Event<bool>& changed);
    void ReadSettings();

    BaseMixerController _mixer;
    BaseMusicController _music;
    Reasons _soundMuteReasons, _musicMuteReasons;
    std::vector<Settings> _soundEngineSettingsList;  // sorted by priority, the lowest first
    // All sounds and playlists of the settings above, by their ids.
    std::map<std::string, const SoundModel*, std::less<>> _soundModels;
    std::map<std::string, const MusicPlaylist*, std::less<>> _playlists;
};

PlaybackController& Playback();

}  // namespace ui
