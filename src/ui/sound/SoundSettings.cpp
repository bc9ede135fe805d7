#include "ui/sound/SoundSettings.h"

#include "engine/base/Random.h"

namespace ui {

void AudioClipModel::Fields(AudioClipModel& self, engine::Visitor& visit) {
    visit("audioClip", self.AudioClip);
    visit("minPitch", self.MinPitch);
    visit("maxPitch", self.MaxPitch);
    visit("volumeFactor", self.VolumeFactor);
}

float AudioClipModel::GetRandomPitchBetweenMinAndMax() const {
    return MinPitch < MaxPitch ? engine::Random().Range(MinPitch, MaxPitch) : MinPitch;
}

void SoundModel::Fields(SoundModel& self, engine::Visitor& visit) {
    visit("id", self.Id);
    visit("maxCountSameTime", self.MaxCountSameTime);
    visit("audioClipModels", self.AudioClipModels);
}

void MusicPlaylist::Fields(MusicPlaylist& self, engine::Visitor& visit) {
    visit("id", self.Id);
    visit("shuffleClips", self.ShuffleClips);
    visit("savePositionBetweenReloads", self.SavePositionBetweenReloads);
    visit("audioClipModels", self.AudioClipModels);
}

void SoundEngineSettingsScriptable::Fields(SoundEngineSettingsScriptable& self, engine::Visitor& visit) {
    visit("soundsModels", self.SoundsModels);
    visit("playlists", self.Playlists);
    visit("priority", self.Priority);
}

}  // namespace ui
