#include "ui/sound/PlaybackController.h"

#include "core/runtime/FeatureScope.h"
#include "engine/base/Random.h"
#include "engine/base/Singletons.h"

#include <algorithm>
#include <utility>

namespace ui {

PlaybackController& Playback() {
    return engine::Singleton<PlaybackController>();
}

PlaybackController::PlaybackController() : _music(_mixer) {
    // These handlers mute the sounds and the music. They are added before all others, so everything is silent
    // already when the other handlers are called.
    OnSoundMuteChanged.Add(*this, [this](bool mute) { _mixer.SetCategoryMute(AudioCategory::Sound, mute); });
    OnMusicMuteChanged.Add(*this, [this](bool mute) { _music.UpdateMute(mute); });
}

void PlaybackController::AddSoundMuteReason(SoundId reason) {
    AddReason(_soundMuteReasons, reason, OnSoundMuteChanged);
}

void PlaybackController::RemoveSoundMuteReason(SoundId reason) {
    RemoveReason(_soundMuteReasons, reason, OnSoundMuteChanged);
}

void PlaybackController::AddMusicMuteReason(SoundId reason) {
    AddReason(_musicMuteReasons, reason, OnMusicMuteChanged);
}

void PlaybackController::RemoveMusicMuteReason(SoundId reason) {
    RemoveReason(_musicMuteReasons, reason, OnMusicMuteChanged);
}

void PlaybackController::AddReason(Reasons& reasons, SoundId reason, engine::Event<bool>& changed) {
    if (reasons.emplace(reason.Text).second && reasons.size() == 1) changed.Raise(true);
}

void PlaybackController::RemoveReason(Reasons& reasons, SoundId reason, engine::Event<bool>& changed) {
    const auto found = reasons.find(reason.Text);
    if (found == reasons.end()) return;
    reasons.erase(found);
    if (reasons.empty()) changed.Raise(false);
}

void PlaybackController::AddSettings(Settings settings) {
    auto& list = _soundEngineSettingsList;
    if (std::ranges::find(list, settings) != list.end()) return;
    list.push_back(std::move(settings));
    ReadSettings();
}

void PlaybackController::RemoveSettings(const Settings& settings) {
    if (std::erase(_soundEngineSettingsList, settings) > 0) ReadSettings();
}

void PlaybackController::ReadSettings() {
    std::ranges::stable_sort(_soundEngineSettingsList,
        [](const Settings& a, const Settings& b) { return a->Priority < b->Priority; });
    _soundModels.clear();
    _playlists.clear();
    for (const Settings& settings : _soundEngineSettingsList) {
        for (const SoundModel& sound : settings->SoundsModels) _soundModels[sound.Id] = &sound;
        for (const MusicPlaylist& playlist : settings->Playlists) _playlists[playlist.Id] = &playlist;
    }
}

void PlaybackController::PlaySound(SoundId id, PlayOptions options) {
    const auto found = _soundModels.find(id.Text);
    const SoundModel* sound = found == _soundModels.end() ? nullptr : found->second;
    const auto isFull = [&] {
        const auto underWay = static_cast<float>(_mixer.GetPlayingSounds(sound->Id));
        return sound->MaxCountSameTime != 0 && sound->MaxCountSameTime <= underWay;
    };
    if (!sound || sound->AudioClipModels.empty() || isFull())
        return _mixer.Skip(std::move(options.OnPlaySoundFinished));
    const int choice = engine::Random().Int(0, static_cast<int>(sound->AudioClipModels.size()));
    const AudioClipModel& clip = sound->AudioClipModels[choice];
    _mixer.Play(sound->Id, clip, SoundMute(), AudioCategory::Sound, std::move(options));
}

void PlaybackController::PlaySound(const engine::Node& from, SoundId id, PlayOptions options) {
    const core::FeatureScope* scope = core::FeatureScope::Of(from);
    PlaySound(scope ? SoundId(scope->SoundId(id.Text)) : id, std::move(options));
}

void PlaybackController::StopLastSound(SoundId id) {
    _mixer.StopLast(id.Text);
}

void PlaybackController::StopAllSounds(SoundId id) {
    _mixer.StopAll(id.Text);
}

void PlaybackController::StopAllSounds() {
    _mixer.StopAll(AudioCategory::Sound);
}

int PlaybackController::GetPlayingSounds(SoundId id) const {
    return _mixer.GetPlayingSounds(id.Text);
}

void PlaybackController::PlayPlaylist(SoundId id) {
    const auto found = _playlists.find(id.Text);
    if (found != _playlists.end()) _music.PlayPlaylist(*found->second);
}

}  // namespace ui
