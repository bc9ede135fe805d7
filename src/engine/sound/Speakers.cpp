#include "engine/sound/Speakers.h"

#include "engine/base/Log.h"

#include <SDL_audio.h>
#include <SDL_thread.h>

#include <algorithm>
#include <chrono>

namespace engine {

namespace {

// The number of sound frames that the audio device takes at once. A click is heard only after the one or two
// such blocks that wait in the device's queue. Smaller blocks would cause gaps on a busy machine. Some
// devices take several blocks at once.
constexpr int BlockFrames = Mix::Rate / 100;
constexpr double DeviceLook = 1;  // seconds between two checks of the device
// Seconds of silence after which the device is closed. An open device costs processor time, but a closed one
// plays the next click late. In the background it is closed at once, because an open device keeps the phone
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
          SDL_TLSCleanup();  // frees SDL's data of this thread; SDL does this itself only for its own threads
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
    double pause = 0;  // seconds until the next attempt to open an audio device
    while (!_isEnding) {
        // SDL's audio starts again each time: otherwise it doesn't find a sound server that was restarted.
        SDL_AudioInit(nullptr);
        // Tries to open a device only if there is one, because drivers write an error to the terminal for
        // each attempt.
        if (pause == 0 || SDL_GetNumAudioDevices(0) != 0) {
            while (PlayUntilSilent()) _mix.WaitForSound(_isEnding);
        }
        SDL_AudioQuit();
        if (_isEnding) return;
        const bool wasThere = _areRunning.exchange(false);
        Log().Once(LogKind::Info, "no audio device: the game is silent until there is one");
        // The shortest and the longest pause between two attempts to open an audio device, in seconds. One
        // attempt takes a millisecond of processor time.
        constexpr double shortest = 1, longest = 16;
        pause = wasThere ? shortest : std::min(2 * pause, longest);
        Wait(pause);
        _mix.WaitForSound(_isEnding);
    }
}

/// Plays until there was silence for `LongestSilence`. Returns false if there is no device, if it was
/// removed, or if the game ends.
bool Speakers::PlayUntilSilent() {
    SDL_AudioSpec wanted{};
    wanted.freq = Mix::Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = BlockFrames;
    wanted.callback = &Fill;
    wanted.userdata = &_mix;
    const bool isListed = SDL_GetNumAudioDevices(0) != 0;  // not if only the settings of ALSA name it
    const SDL_AudioDeviceID device = _isEnding ? 0 : SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device == 0) return false;
    _areRunning = true;
    SDL_PauseAudioDevice(device, 0);
    bool isThere = true;
    for (double silent = 0; silent < LongestSilence && isThere && !_isEnding;) {
        Wait(DeviceLook);
        if (_mix.StandsStill()) break;
        silent = _mix.IsSilent() ? silent + DeviceLook : 0;
        // An SDL2 that stands on SDL3 goes on playing without a device. Only the list shows that it is gone.
        isThere = SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_PLAYING &&
                  (!isListed || SDL_GetNumAudioDevices(0) != 0);
    }
    SDL_CloseAudioDevice(device);
    return isThere && !_isEnding;
}

}  // namespace engine
