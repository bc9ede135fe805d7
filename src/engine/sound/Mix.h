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

/// Adds up all that sounds. Its functions may be called from any thread: the speakers ask for samples from
/// their own one.
class Mix {
public:
    static constexpr int Rate = 48'000;  // frames a second, left and right

    using TrackId = std::uint32_t;  // 0: none
    struct Settings {
        float Volume = 1;
        float Pitch = 1;
        bool IsLooping = false;
        bool IsPaused = false;  // stands still once its volume has come down to 0
    };

    TrackId Start(std::shared_ptr<const Clip> clip, const Settings& settings, double delay);
    /// Volumes glide for a hundredth of a second, so no change clicks.
    void Change(TrackId track, const Settings& settings);
    void Stop(TrackId track);
    /// Everything fades out and stands still, or goes on from there.
    void SetPaused(bool isPaused);

    /// Fills pairs of left and right and moves all tracks on by them.
    void Render(std::span<float> samples);
    /// Moves on without a sound.
    void Skip(double seconds);

    /// Sleeps until there is something to hear. For the speakers' thread, which ends by `isEnding` and
    /// `Wake`.
    void WaitForSound(const std::atomic<bool>& isEnding);
    bool IsSilent();
    /// Paused, and faded out.
    bool StandsStill();
    void Wake();

private:
    struct Track {
        TrackId Id = 0;
        ClipReader Clip;
        Settings Now;
        float Volume = 0;  // gliding to the wanted one
        double Place = 0;  // in the clip's frames; negative before the start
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
