#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

/// A sound. An asset: `Assets().Get<Clip>("sounds/win.ogg")`. `ClipReader` tells what is heard of it.
struct Clip {
    int Rate = 0;      // frames a second
    int Channels = 0;  // 1 or 2
    std::vector<std::int16_t> Samples;

    /// Only the file lies in memory, a thirtieth of its samples. It is decoded while it plays.
    struct InFile {
        std::string Bytes;
        std::size_t Frames = 0;
    };
    std::optional<InFile> File = {};  // then there are no samples

    std::size_t Frames() const {
        return File ? File->Frames : Samples.size() / static_cast<std::size_t>(Channels);
    }
    double Seconds() const { return static_cast<double>(Frames()) / Rate; }

    /// The same with its samples, once a worker has decoded it. Music never is.
    std::shared_ptr<const Clip> Whole = {};
};

/// Reads WAV, Ogg, FLAC and MP3. Refuses more than two channels, more than ten minutes and more
/// than 32 MB of samples.
Result<Clip> ReadClip(const std::string& bytes);

/// The same, but what is in Ogg stays in its file.
Result<Clip> OpenClip(std::string bytes);

}  // namespace engine
