#include "ui/sound/SoundSettings.h"

#include "engine/base/Random.h"

namespace ui {

void AudioClipModel::Fields(engine::Visitor& visit) {
    VISIT(AudioClip, MinPitch, MaxPitch, VolumeFactor);
}

float AudioClipModel::GetRandomPitchBetweenMinAndMax() const {
    return MinPitch < MaxPitch ? engine::Random().Range(MinPitch, MaxPitch) : MinPitch;
}

void SoundModel::Fields(engine::Visitor& visit) {
    VISIT(Id, MaxCountSameTime, AudioClipModels);
}

void MusicPlaylist::Fields(engine::Visitor& visit) {
    VISIT(Id, ShuffleClips, SavePositionBetweenReloads, AudioClipModels);
}

void SoundEngineSettingsScriptable::Fields(engine::Visitor& visit) {
    VISIT(SoundsModels, Playlists, Priority);
}

}  // namespace ui
