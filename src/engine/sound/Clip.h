#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

/// A decoded sound, whole in memory. An asset: `Assets().Get<Clip>("sounds/win.ogg")`.
struct Clip {
    int Rate = 0;      // frames a second
    int Channels = 0;  // 1 or 2
    std::vector<std::int16_t> Samples;

    std::size_t Frames() const { return Samples.size() / static_cast<std::size_t>(Channels); }
    double Seconds() const { return static_cast<double>(Frames()) / Rate; }
};

/// Reads WAV, Ogg, FLAC and MP3. Refuses more than two channels and more than ten minutes.
Result<Clip> ReadClip(const std::string& bytes);

}  // namespace engine
