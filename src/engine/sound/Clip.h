#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace engine {

/// A sound. An asset: `Assets().Get<Clip>("sounds/win.ogg")`. `ClipReader` tells what is heard of it.
struct Clip {
    int Rate = 0;      // frames a second
    int Channels = 0;  // 1 or 2
    std::vector<std::int16_t> Samples;

    /// Of music only the file lies in memory, a thirtieth of its samples.
    struct Coded {
        std::string File;
        std::size_t Frames = 0;
    };
    std::optional<Coded> Music = {};  // then there are no samples

    std::size_t Frames() const {
        return Music ? Music->Frames : Samples.size() / static_cast<std::size_t>(Channels);
    }
    double Seconds() const { return static_cast<double>(Frames()) / Rate; }
};

/// Reads WAV, Ogg, FLAC and MP3. Refuses more than two channels, more than ten minutes and more
/// than 32 MB of samples.
Result<Clip> ReadClip(const std::string& bytes);

/// The same, but music in Ogg stays as it is, to be decoded while it plays.
Result<Clip> OpenClip(std::string bytes);

}  // namespace engine
