#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

/// A sound, as an asset: `Assets().Get<Clip>("sounds/win.ogg")`. `ClipReader` gives its samples.
struct Clip {
    int Rate = 0;      // sound frames per second, with one sample for each channel
    int Channels = 0;  // 1 or 2
    std::vector<std::int16_t> Samples;

    /// The packed file. It is decoded while it plays, because its samples would need thirty times as much
    /// memory.
    struct InFile {
        std::string Bytes;
        std::size_t Frames = 0;
    };
    std::optional<InFile> File = {};  // if set, `Samples` is empty

    std::size_t Frames() const {
        return File ? File->Frames : Samples.size() / static_cast<std::size_t>(Channels);
    }
    double Seconds() const { return static_cast<double>(Frames()) / Rate; }

    /// The unpacked form of this sound. Only short sounds get one, when another thread has decoded them.
    std::shared_ptr<const Clip> Whole = {};
};

/// Reads WAV, Ogg, FLAC and MP3. Refuses sounds with more than two channels, ten minutes or 32 MB of samples.
Result<Clip> ReadClip(const std::string& bytes);

/// Reads a sound as `ReadClip` does, but leaves an Ogg file packed.
Result<Clip> OpenClip(std::string bytes);

}  // namespace engine
