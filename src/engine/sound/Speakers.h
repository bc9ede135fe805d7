#pragma once

#include "engine/sound/Mix.h"

#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace engine {

/// Plays the mix on the machine's audio device, from a thread of its own that also opens the device: that can
/// take a while, and the game doesn't wait for it. A device may go away and come back, or come late.
class Speakers {
public:
    explicit Speakers(Mix& mix);
    ~Speakers();

    /// Whether they take the mix; not while there is no device.
    bool AreRunning() const { return _areRunning; }

private:
    void Play();
    bool PlayUntilSilent();
    void Wait(double seconds);  // or until the end

    Mix& _mix;
    std::atomic<bool> _areRunning = true;
    std::atomic<bool> _isEnding = false;
    std::mutex _lock;
    std::condition_variable _end;
    std::thread _thread;
};

}  // namespace engine
