#include "engine/sound/Mix.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

namespace {

constexpr float VolumeStep = 100.0f / Mix::Rate;  // the largest change of a volume between two samples

void Approach(float& value, float wanted) {
    value += std::clamp(wanted - value, -VolumeStep, VolumeStep);
}

double Speed(const Clip& clip, float pitch) {
    return static_cast<double>(clip.Rate) / Mix::Rate * static_cast<double>(pitch);
}

// Moves a place beyond the end of a looping clip back into the clip.
double Wrapped(double place, std::size_t frames) {
    const auto length = static_cast<double>(frames);
    return place < length ? place : std::fmod(place, length);
}

}  // namespace

Mix::TrackId Mix::Start(std::shared_ptr<const Clip> clip, const Settings& settings, double delay) {
    const std::lock_guard lock(_lock);
    const double place = -delay * Rate * Speed(*clip, settings.Pitch);
    _tracks.push_back({++_lastId, ClipReader(std::move(clip)), settings, settings.Volume, place});
    _woken.notify_all();
    return _lastId;
}

Mix::Track* Mix::Find(TrackId id) {
    const auto at = std::ranges::find_if(_tracks, [id](const Track& track) { return track.Id == id; });
    return at == _tracks.end() ? nullptr : &*at;
}

void Mix::Change(TrackId id, const Settings& settings) {
    const std::lock_guard lock(_lock);
    Track* track = Find(id);
    if (track && !track->IsEnding) track->Now = settings;
}

void Mix::Stop(TrackId id) {
    const std::lock_guard lock(_lock);
    if (Track* track = Find(id)) {
        track->Now.Volume = 0;
        track->IsEnding = true;
    }
}

double Mix::SecondsTaken(TrackId id) {
    const std::lock_guard lock(_lock);
    const Track* track = Find(id);
    return track ? track->Place / track->Clip.Source().Rate : std::numeric_limits<double>::infinity();
}

void Mix::SetPaused(bool isPaused) {
    const std::lock_guard lock(_lock);
    _isPaused = isPaused;
    if (isPaused && _tracks.empty()) _master = 0;  // there is nothing to fade out
    _woken.notify_all();
}

bool Mix::IsSilent() {
    const std::lock_guard lock(_lock);
    return HasNothing();
}

bool Mix::StandsStill() {
    const std::lock_guard lock(_lock);
    return _isPaused && HasNothing();
}

void Mix::WaitForSound(const std::atomic<bool>& isEnding) {
    std::unique_lock lock(_lock);
    _woken.wait(lock, [&] { return isEnding || !HasNothing(); });
}

void Mix::Wake() {
    const std::lock_guard lock(_lock);
    _woken.notify_all();
}

bool Mix::IsDone(const Track& track) {
    if (track.IsEnding && track.Volume == 0) return true;
    return !track.Now.IsLooping && track.Place >= static_cast<double>(track.Clip.Source().Frames());
}

/// Adds a clip that plays at normal speed and constant volume, which needs less work than others. Returns the
/// samples after the clip's end, which aren't filled yet.
std::span<float> Mix::AddSteady(Track& track, std::span<float> samples) {
    const std::size_t frames = track.Clip.Source().Frames();
    const auto channels = static_cast<std::size_t>(track.Clip.Source().Channels);
    auto at = static_cast<std::size_t>(track.Place);
    while (samples.size() >= 2 && at < frames) {
        const auto ready = track.Clip.From(at);
        const std::size_t count = std::min({samples.size() / 2, ready.size() / channels, frames - at});
        for (std::size_t i = 0; i < count; ++i) {
            const std::int16_t* frame = &ready[i * channels];
            samples[2 * i] += static_cast<float>(frame[0]) / 32768.0f * track.Volume;
            samples[2 * i + 1] += static_cast<float>(frame[channels - 1]) / 32768.0f * track.Volume;
        }
        samples = samples.subspan(2 * count);
        at += count;
    }
    track.Place = static_cast<double>(at);
    return samples;
}

void Mix::Add(Track& track, std::span<float> samples) {
    const std::size_t frames = track.Clip.Source().Frames();
    const double speed = Speed(track.Clip.Source(), track.Now.Pitch);
    const bool isSteady = speed == 1 && track.Place >= 0 && track.Place == std::floor(track.Place) &&
                          track.Volume == track.Now.Volume;
    if (isSteady) samples = AddSteady(track, samples);
    for (std::size_t i = 0; i + 1 < samples.size(); i += 2, track.Place += speed) {
        Approach(track.Volume, track.Now.Volume);
        if (track.Place < 0) continue;
        if (track.Now.IsLooping) track.Place = Wrapped(track.Place, frames);
        const auto at = static_cast<std::size_t>(track.Place);
        if (at >= frames) return;
        const std::size_t next = at + 1 < frames ? at + 1 : track.Now.IsLooping ? 0 : at;
        const auto between = static_cast<float>(track.Place - static_cast<double>(at));
        const auto a = track.Clip.At(at), b = track.Clip.At(next);
        for (std::size_t side = 0; side < 2; ++side) {
            samples[i + side] += (a[side] + (b[side] - a[side]) * between) / 32768.0f * track.Volume;
        }
    }
}

void Mix::Render(std::span<float> samples) {
    std::ranges::fill(samples, 0.0f);
    const std::lock_guard lock(_lock);
    if (_isPaused && _master == 0) return;
    for (Track& track : _tracks) Add(track, samples);
    std::erase_if(_tracks, IsDone);
    if (_master == 1 && !_isPaused) {
        for (float& sample : samples) sample = std::clamp(sample, -1.0f, 1.0f);
        return;
    }
    for (std::size_t i = 0; i + 1 < samples.size(); i += 2) {
        Approach(_master, _isPaused ? 0.0f : 1.0f);
        for (float* sample : {&samples[i], &samples[i + 1]})
            *sample = std::clamp(*sample * _master, -1.0f, 1.0f);
    }
}

void Mix::Skip(double seconds) {
    const std::lock_guard lock(_lock);
    if (_isPaused) return;
    for (Track& track : _tracks) {
        track.Place += seconds * Rate * Speed(track.Clip.Source(), track.Now.Pitch);
        track.Volume = track.Now.Volume;
        if (track.Now.IsLooping) track.Place = Wrapped(track.Place, track.Clip.Source().Frames());
    }
    std::erase_if(_tracks, IsDone);
}

}  // namespace engine
