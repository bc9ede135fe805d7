#include "ui/sound/BaseMixerController.h"

#include "engine/base/Clock.h"
#include "engine/base/Guarded.h"
#include "engine/run/Frame.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Voice.h"
#include "ui/sound/SoundSettings.h"

#include <algorithm>
#include <utility>

namespace ui {

BaseMixerController::BaseMixerController() : _node(engine::Scenes().Kept().Add("MixerController")) {
    engine::Frames().Attach(
        engine::Step::Frame,
        "sounds",
        [this] { Step(engine::Clock().Dt); },
        [this] { return IsBusy() ? 0 : engine::Forever; });
}

bool BaseMixerController::Play(std::string_view soundId,
    const AudioClipModel& clip,
    bool muted,
    AudioCategory category,
    PlayOptions options,
    float fadeInDurationSeconds) {
    engine::Voice* voice = TakeVoice();
    if (!voice) return false;
    auto play = std::make_shared<Playing>();
    play->SoundId = soundId;
    play->Category = category;
    play->Voice = voice;
    play->Finished = std::move(options.OnPlaySoundFinished);
    _playingSounds.push_back(play);

    // A feature's package may contain a broken sound file. Then there is no sound, but the button that plays
    // it still works.
    engine::Guarded("sound", [&] { voice->Clip = clip.AudioClip.Get(); });
    voice->Loop = options.RepeatTime == 0;
    voice->Pitch = clip.GetRandomPitchBetweenMinAndMax();
    if (!(voice->Pitch > 0)) voice->Clip = nullptr;  // it would never end
    voice->Volume = clip.VolumeFactor;
    voice->Mute = muted;
    if (fadeInDurationSeconds > 0) {
        play->Volume = Fade{0, clip.VolumeFactor, fadeInDurationSeconds};
        voice->Volume = 0;
    }
    voice->Play(options.FirstPlayDelaySeconds);
    return voice->Playing();
}

void BaseMixerController::Skip(Callback onPlaySoundFinished) {
    if (onPlaySoundFinished) _skipped.push_back(std::move(onPlaySoundFinished));
}

void BaseMixerController::StopLast(std::string_view soundId) {
    if (const Plays plays = Of(soundId); !plays.empty()) Stop(plays.back());
}

void BaseMixerController::StopAll(std::string_view soundId) {
    for (const auto& play : Of(soundId)) Stop(play);
}

void BaseMixerController::StopAll(
    std::string_view soundId, float fadeDurationSeconds, const Callback& callback) {
    for (const auto& play : Of(soundId)) {
        if (!IsUnderWay(play)) continue;  // a callback of another sound has stopped this one
        play->Volume = Fade{play->Voice->Volume, 0, fadeDurationSeconds, true};
        if (callback) play->FadedOut.push_back(callback);
        MoveFade(play, 0);
    }
}

void BaseMixerController::StopAll(AudioCategory category) {
    if (!_node) return;
    for (const auto& play : Plays(_playingSounds)) {
        if (play->Category == category) Stop(play);
    }
}

int BaseMixerController::GetPlayingSounds(std::string_view soundId) const {
    return static_cast<int>(Of(soundId).size());
}

void BaseMixerController::SetCategoryMute(AudioCategory category, bool mute) {
    if (!_node) return;
    for (const auto& play : _playingSounds) {
        if (play->Category == category) play->Voice->Mute = mute;
    }
}

void BaseMixerController::Step(float dt) {
    Report(std::exchange(_skipped, {}));
    for (const auto& play : Plays(_playingSounds)) {
        if (!IsUnderWay(play)) continue;
        if (play->Voice->Playing()) {
            MoveFade(play, dt);
            continue;
        }
        Stop(play);
        Report({play->Finished});
        Report(play->FadedOut);
    }
}

bool BaseMixerController::IsBusy() const {
    return !_skipped.empty() || std::ranges::any_of(_playingSounds,
                                    [](const auto& play) { return play->Volume || !play->Voice->Playing(); });
}

engine::Voice* BaseMixerController::TakeVoice() {
    if (!_node) return nullptr;
    if (_pool.empty()) return &_node->Add<engine::Voice>();
    engine::Voice* voice = _pool.back().Get();
    _pool.pop_back();
    return voice;
}

BaseMixerController::Plays BaseMixerController::Of(std::string_view soundId) const {
    Plays plays;
    if (!_node) return plays;
    std::ranges::copy_if(_playingSounds, std::back_inserter(plays), [&](const auto& play) {
        return play->SoundId == soundId;
    });
    return plays;
}

bool BaseMixerController::IsUnderWay(const std::shared_ptr<Playing>& play) const {
    return std::ranges::find(_playingSounds, play) != _playingSounds.end();
}

void BaseMixerController::Stop(const std::shared_ptr<Playing>& play) {
    if (std::erase(_playingSounds, play) == 0) return;
    play->Voice->Stop();
    play->Voice->Clip = nullptr;
    _pool.push_back(play->Voice);
}

void BaseMixerController::MoveFade(const std::shared_ptr<Playing>& play, float dt) {
    if (!play->Volume) return;
    Fade& fade = *play->Volume;
    fade.Elapsed += dt;
    if (fade.Elapsed < fade.Duration) {
        play->Voice->Volume = fade.From + (fade.To - fade.From) * fade.Elapsed / fade.Duration;
        return;
    }
    play->Voice->Volume = fade.To;
    const bool isOver = fade.EndsPlay;
    play->Volume.reset();
    if (!isOver) return;
    Stop(play);
    Report(play->FadedOut);
}

void BaseMixerController::Report(const std::vector<Callback>& callbacks) {
    for (const Callback& callback : callbacks) {
        // If the callback of one sound throws, the others are still called.
        if (callback) engine::Guarded("end of a sound", callback);
    }
}

}  // namespace ui
