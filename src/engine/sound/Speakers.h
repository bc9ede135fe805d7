#pragma once

#include "engine/sound/Mix.h"

#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace engine {

/// Plays the mix on the audio device. A thread of its own opens the device, because that can take long.
/// Devices may be removed and added at any time.
class Speakers {
public:
    explicit Speakers(Mix& mix);
    ~Speakers();

    /// Whether a device plays the mix.
    bool AreRunning() const { return _areRunning; }

private:
    void Play();
    bool PlayUntilSilent();
    void Wait(double seconds);  // returns earlier if the game ends

    Mix& _mix;
    std::atomic<bool> _areRunning = true;
    std::atomic<bool> _isEnding = false;
    std::mutex _lock;
    std::condition_variable _end;
    std::thread _thread;
};

}  // namespace engine
