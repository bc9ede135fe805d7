#include "engine/sound/Mixer.h"

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "engine/device/Device.h"
#include "engine/run/Frame.h"
#include "engine/run/Tasks.h"
#include "engine/sound/Speakers.h"
#include "engine/sound/Voice.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

Mix::Settings SettingsOf(const Voice& voice) {
    return {voice.Mute ? 0 : std::max(0.0f, voice.Volume), std::max(0.01f, voice.Pitch), voice.Loop};
}

/// Loads a sound that can play at once, and is decoded while it plays. Short sounds are played often, so
/// another thread decodes them for the next time.
std::shared_ptr<const Clip> LoadClip(const AssetRequest& request) {
    auto opened = OpenClip(request.Read());
    if (!opened) throw AssetError(request.Name + ": " + opened.Fault());
    const auto clip = std::make_shared<Clip>(std::move(*opened));
    constexpr double longest = 5;  // seconds; longer sounds are decoded each time they play
    if (!clip->File || clip->Seconds() > longest) return clip;
    Tasks()
        .Run([clip] { return ReadClip(clip->File->Bytes); })
        .Then(Mixer(), [clip, name = request.Name](Result<Clip> whole) {
            if (!whole) return Log().Once(LogKind::Warning, name + ": " + whole.Fault());
            clip->Whole = std::make_shared<const Clip>(std::move(*whole));
        });
    return clip;
}

}  // namespace

SoundMixer& Mixer() {
    return Singleton<SoundMixer>();
}

void StartSound() {
    Types().Add<Voice>();
    Assets().AddLoader<Clip>(LoadClip);
    Mixer();
}

SoundMixer::SoundMixer() {
    Frames().Attach(
        Step::Begin, "sound", [this] { Step(); }, [this] { return RestsFor(); });
    Device().Pause.Add(*this, [this](bool isPaused) {
        _isPaused = isPaused;
        _mix.SetPaused(isPaused);
    });
}

SoundMixer::~SoundMixer() = default;

void SoundMixer::OpenSpeakers() {
    if (!_speakers) _speakers = std::make_unique<Speakers>(_mix);
}

void SoundMixer::Start(Voice& voice) {
    const double delay = -voice._place;
    const auto& clip = voice._playing->Whole ? voice._playing->Whole : voice._playing;
    voice._track = _mix.Start(clip, SettingsOf(voice), delay);
    _voices.push_back(voice);
}

void SoundMixer::End(Voice& voice) {
    _mix.Stop(voice._track);
    std::erase_if(_voices, [&voice](const Ref<Voice>& other) { return !other || other == &voice; });
}

double SoundMixer::RestsFor() const {
    double shortest = Forever;
    for (const Ref<Voice>& voice : _voices) shortest = std::min(shortest, voice->SecondsLeft());
    // `SecondsLeft` counts from the game's last frame. The sounds have played on since then, so that time is
    // subtracted.
    return shortest - (Clock().UnscaledTime - _lastTime);
}

void SoundMixer::Step() {
    const double now = Clock().UnscaledTime, real = Clock().Real();
    // The time since the game's last frame is long if no frame was needed for a while.
    const double seconds = now - std::exchange(_lastTime, now);
    const double realSeconds = real - std::exchange(_lastRealTime, real);
    const bool isHeard = _speakers && _speakers->AreRunning();
    if (!_isPaused) {
        for (const Ref<Voice>& handle : _voices) {
            Voice* voice = handle.Get();
            if (!voice) continue;  // its node was destroyed a moment ago
            _mix.Change(voice->_track, SettingsOf(*voice));
            // The game's clock counts only a part of a long frame, but the audio device plays on. One that
            // makes no noise may take a whole sound at once, which ends no earlier for that.
            const double taken = isHeard && !voice->Loop ? _mix.SecondsTaken(voice->_track) : 0;
            const double latest = voice->_place + realSeconds * static_cast<double>(voice->Pitch);
            voice->Advance(seconds, std::min(taken, latest));
        }
        std::erase_if(_voices, [](const Ref<Voice>& voice) { return !voice || !voice->Playing(); });
    }
    if (_speakers) {
        if (!isHeard) _mix.Skip(seconds);  // sounds must end on time, even without a device
        return _lastMix.clear();
    }
    if (seconds > 1) _mix.Skip(seconds - 1);
    const double frames = std::min(seconds, 1.0) * Mix::Rate + _rest;
    _rest = frames - std::floor(frames);
    _lastMix.resize(static_cast<std::size_t>(frames) * 2);
    _mix.Render(_lastMix);
}

}  // namespace engine
