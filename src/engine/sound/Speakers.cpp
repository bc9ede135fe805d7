#include "engine/sound/Speakers.h"

#include "engine/base/Log.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <array>
#include <chrono>
#include <memory>

namespace engine {

namespace {

// What waits in the device's queue is what a click comes late by.
constexpr int blocks = 4;
constexpr int blockFrames = Mix::Rate / 100;
constexpr int blocksUntilRest = 500;

/// Lets the device stand still, if it can.
class PausedDevice {
public:
    explicit PausedDevice(ALCdevice* device) : _device(device) {
        if (!alcIsExtensionPresent(device, "ALC_SOFT_pause_device")) return;
        _pause = reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(device, "alcDevicePauseSOFT"));
        _resume = reinterpret_cast<LPALCDEVICERESUMESOFT>(alcGetProcAddress(device, "alcDeviceResumeSOFT"));
    }
    void Set(bool isPaused) const {
        if (const auto change = isPaused ? _pause : _resume) change(_device);
    }

private:
    ALCdevice* _device;
    LPALCDEVICEPAUSESOFT _pause = nullptr;
    LPALCDEVICERESUMESOFT _resume = nullptr;
};

}  // namespace

Speakers::Speakers(Mix& mix) : _mix(mix), _thread([this] { Play(); }) {}

Speakers::~Speakers() {
    _isEnding = true;
    _mix.Wake();
    _thread.join();
}

void Speakers::Play() {
    const std::unique_ptr<ALCdevice, ALCboolean (*)(ALCdevice*)> device(
        alcOpenDevice(nullptr), alcCloseDevice);
    const std::unique_ptr<ALCcontext, void (*)(ALCcontext*)> context(
        device ? alcCreateContext(device.get(), nullptr) : nullptr, alcDestroyContext);
    if (!context) {
        Log().Info("no audio device: the game is silent");
        _areRunning = false;
        return;
    }
    alcMakeContextCurrent(context.get());
    ALuint source = 0;
    std::array<ALuint, blocks> buffers{};
    alGenSources(1, &source);
    alGenBuffers(blocks, buffers.data());

    std::array<float, blockFrames * 2> samples;
    std::array<std::int16_t, blockFrames * 2> sounds;
    const auto queueNext = [&](ALuint buffer) {
        _mix.Render(samples);
        for (std::size_t i = 0; i < samples.size(); ++i) {
            sounds[i] = static_cast<std::int16_t>(samples[i] * 32767);
        }
        alBufferData(buffer, AL_FORMAT_STEREO16, sounds.data(), sizeof sounds, Mix::Rate);
        alSourceQueueBuffers(source, 1, &buffer);
    };
    for (const ALuint buffer : buffers) queueNext(buffer);
    const PausedDevice pause(device.get());
    int silent = 0;  // blocks in a row
    while (!_isEnding) {
        // The device itself takes processor time as long as it runs, even for silence.
        if (silent > blocksUntilRest) {
            pause.Set(true);
            _mix.WaitForSound(_isEnding);
            if (_isEnding) break;
            pause.Set(false);
            silent = 0;
        }
        ALint done = 0;
        alGetSourcei(source, AL_BUFFERS_PROCESSED, &done);
        for (; done > 0; --done) {
            ALuint buffer = 0;
            alSourceUnqueueBuffers(source, 1, &buffer);
            queueNext(buffer);
            silent = _mix.IsSilent() ? silent + 1 : 0;
        }
        ALint state = 0;
        alGetSourcei(source, AL_SOURCE_STATE, &state);
        if (state != AL_PLAYING) alSourcePlay(source);  // at first, and after the queue ran dry
        std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }
    alSourceStop(source);
    alDeleteSources(1, &source);
    alDeleteBuffers(blocks, buffers.data());
    alcMakeContextCurrent(nullptr);
}

}  // namespace engine
