#pragma once

#include "engine/sound/ClipReader.h"

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

namespace engine {

/// Adds all playing sounds together. For any thread: the audio device asks for samples from its own one.
class Mix {
public:
    static constexpr int Rate = 48'000;  // sound frames per second, each with a left and a right sample

    using TrackId = std::uint32_t;  // the number of a playing sound; 0 for none
    struct Settings {
        float Volume = 1;
        float Pitch = 1;
        bool IsLooping = false;
    };

    TrackId Start(std::shared_ptr<const Clip> clip, const Settings& settings, double delay);
    /// Sets the volume, speed and so on of a playing sound. The volume changes over a hundredth of a second,
    /// so that there is no click.
    void Change(TrackId track, const Settings& settings);
    void Stop(TrackId track);
    /// How many seconds of a sound's clip the audio device has taken. Infinite once the sound is over.
    double SecondsTaken(TrackId track);
    /// Fades out all sounds and stops them, or continues them.
    void SetPaused(bool isPaused);

    /// Fills pairs of left and right samples, and moves all sounds on.
    void Render(std::span<float> samples);
    /// Moves all sounds on without computing samples.
    void Skip(double seconds);

    /// Blocks the audio thread until there is something to play. To end the wait, set `isEnding` and call
    /// `Wake`.
    void WaitForSound(const std::atomic<bool>& isEnding);
    bool IsSilent();
    /// Whether all sounds are paused and have faded out.
    bool StandsStill();
    void Wake();

private:
    struct Track {
        TrackId Id = 0;
        ClipReader Clip;
        Settings Now;
        float Volume = 0;  // the sound's current volume, on its way to that of the settings
        double Place = 0;  // the current sound frame of the clip; negative during the delay
        bool IsEnding = false;
    };

    Track* Find(TrackId id);
    bool HasNothing() const { return _isPaused ? _master == 0 : _tracks.empty(); }
    static bool IsDone(const Track& track);
    static void Add(Track& track, std::span<float> samples);
    static std::span<float> AddSteady(Track& track, std::span<float> samples);

    std::mutex _lock;
    std::condition_variable _woken;
    std::vector<Track> _tracks;
    TrackId _lastId = 0;
    bool _isPaused = false;
    float _master = 1;
};

}  // namespace engine
