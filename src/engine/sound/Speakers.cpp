#include "engine/sound/Speakers.h"

#include "engine/base/Log.h"

#include <SDL_audio.h>
#include <SDL_thread.h>

#include <algorithm>
#include <chrono>
#include <span>
#include <string>

namespace engine {

namespace {

// One or two blocks wait in the device's queue, and a click behind them. Smaller ones leave holes on a busy
// machine. A device that takes more at once asks for several.
constexpr int BlockFrames = Mix::Rate / 100;
constexpr double DeviceLook = 1;  // seconds between two looks at the device
// An open device takes processor time even for silence. A closed one is late for the next click, so it stays
// open while a player thinks, but not in the background, where nobody taps and an open device keeps the phone
// awake.
constexpr double LongestSilence = 60;

void Fill(void* mix, Uint8* bytes, int size) {
    static_cast<Mix*>(mix)->Render(
        {reinterpret_cast<float*>(bytes), static_cast<std::size_t>(size) / sizeof(float)});
}

}  // namespace

Speakers::Speakers(Mix& mix)
    : _mix(mix), _thread([this] {
          Play();
          SDL_TLSCleanup();  // SDL does so only for threads that it has started
      }) {}

Speakers::~Speakers() {
    {
        const std::lock_guard lock(_lock);
        _isEnding = true;
    }
    _end.notify_all();
    _mix.Wake();
    _thread.join();
}

void Speakers::Wait(double seconds) {
    std::unique_lock lock(_lock);
    _end.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return _isEnding.load(); });
}

void Speakers::Play() {
    double pause = 0;  // seconds until the next try
    while (!_isEnding) {
        // From the beginning: a sound server that was started anew is found only so.
        SDL_AudioInit(nullptr);
        // Drivers fill the terminal when they are asked again and again to open what isn't there.
        if (pause == 0 || SDL_GetNumAudioDevices(0) != 0) {
            while (PlayUntilSilent()) _mix.WaitForSound(_isEnding);
        }
        SDL_AudioQuit();
        if (_isEnding) return;
        const bool wasThere = _areRunning.exchange(false);
        Log().Once(LogKind::Info, "no audio device: the game is silent until there is one");
        constexpr double shortest = 1, longest = 16;  // a try takes a millisecond of the processor
        pause = wasThere ? shortest : std::min(2 * pause, longest);
        Wait(pause);
        _mix.WaitForSound(_isEnding);
    }
}

/// False without a device, when it has gone away, or at the end.
bool Speakers::PlayUntilSilent() {
    SDL_AudioSpec wanted{};
    wanted.freq = Mix::Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = BlockFrames;
    wanted.callback = &Fill;
    wanted.userdata = &_mix;
    const SDL_AudioDeviceID device = _isEnding ? 0 : SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device == 0) return false;
    _areRunning = true;
    SDL_PauseAudioDevice(device, 0);
    bool isThere = true;
    for (double silent = 0; silent < LongestSilence && isThere && !_isEnding;) {
        Wait(DeviceLook);
        if (_mix.StandsStill()) break;
        silent = _mix.IsSilent() ? silent + DeviceLook : 0;
        isThere = SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_PLAYING;
    }
    SDL_CloseAudioDevice(device);
    return isThere && !_isEnding;
}

}  // namespace engine
