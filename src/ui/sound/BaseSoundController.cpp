#include "ui/sound/BaseSoundController.h"

#include "engine/base/Random.h"
#include "ui/sound/SoundSettings.h"

#include <utility>

namespace ui {

void BaseSoundController::UpdateMute(bool mute) {
    _mute = mute;
    _mixer.SetCategoryMute(AudioCategory::Sound, mute);
}

void BaseSoundController::PlaySound(const SoundModel& sound, PlayOptions options) {
    const auto underWay = static_cast<float>(_mixer.GetPlayingSounds(sound.Id));
    const bool isAllowed = sound.MaxCountSameTime == 0 || sound.MaxCountSameTime > underWay;
    const auto& clips = sound.AudioClipModels;
    if (!isAllowed || clips.empty()) return _mixer.Skip(std::move(options.OnPlaySoundFinished));

    const int choice = engine::Random().Int(0, static_cast<int>(clips.size()));
    const AudioClipModel& clip = clips[static_cast<std::size_t>(choice)];
    _mixer.Play(sound.Id, clip, _mute, AudioCategory::Sound, std::move(options));
}

}  // namespace ui
