#include "engine/sound/Speakers.h"

#include "engine/base/Log.h"

#include <SDL_audio.h>

#include <chrono>
#include <span>
#include <string>

namespace engine {

namespace {

constexpr int blockFrames =
    Mix::Rate / 100;  // what waits in the device's queue is what a click comes late by
constexpr int looksUntilRest = 50;

void Fill(void* mix, Uint8* bytes, int size) {
    static_cast<Mix*>(mix)->Render(
        {reinterpret_cast<float*>(bytes), static_cast<std::size_t>(size) / sizeof(float)});
}

}  // namespace

Speakers::Speakers(Mix& mix) : _mix(mix), _thread([this] { Play(); }) {}

Speakers::~Speakers() {
    _isEnding = true;
    _mix.Wake();
    _thread.join();
}

void Speakers::Play() {
    SDL_AudioSpec wanted{};
    wanted.freq = Mix::Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = blockFrames;
    wanted.callback = &Fill;
    wanted.userdata = &_mix;
    SDL_AudioInit(nullptr);
    while (!_isEnding) {
        const SDL_AudioDeviceID device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (device == 0) {
            Log().Info("no audio device: the game is silent");
            _areRunning = false;
            break;
        }
        SDL_PauseAudioDevice(device, 0);
        // The device itself takes processor time as long as it is open, even for silence.
        for (int silent = 0; silent < looksUntilRest && !_isEnding;) {
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
            silent = _mix.IsSilent() ? silent + 1 : 0;
        }
        SDL_CloseAudioDevice(device);
        _mix.WaitForSound(_isEnding);
    }
    SDL_AudioQuit();
}

}  // namespace engine
