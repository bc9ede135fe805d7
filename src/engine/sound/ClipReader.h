#pragma once

#include "engine/sound/Clip.h"

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace engine {

class SoundFile;

/// Reads the sound frames of a clip in order, again and again. A packed file is decoded piece by piece. Going
/// back then starts again from the beginning, and skipped sound frames are decoded, too.
class ClipReader {
public:
    using Frame = std::array<float, 2>;  // left and right, in the range of 16-bit samples

    explicit ClipReader(std::shared_ptr<const Clip> clip);
    ~ClipReader();
    ClipReader(ClipReader&&) noexcept;
    ClipReader& operator=(ClipReader&&) noexcept;

    const Clip& Source() const { return *_clip; }

    /// Returns the left and right sample at this place of the sound. If the file can't be decoded, the rest
    /// is silent.
    Frame At(std::size_t frame) {
        // The sound's first frame is kept, because a loop needs values between the last frame and it.
        if (frame == 0 && _hasBegun) return _first;
        if (frame - _from >= _frames) ReadTo(frame);
        return InPiece(frame);
    }

    /// Returns the samples from this sound frame on. There may be only a few, but at least those of this
    /// frame.
    std::span<const std::int16_t> From(std::size_t frame) {
        if (frame - _from >= _frames) ReadTo(frame);
        return {_samples + (frame - _from) * _channels, (_from + _frames - frame) * _channels};
    }

private:
    void ReadTo(std::size_t frame);
    void ReadPiece();
    Frame InPiece(std::size_t frame) const {
        const std::int16_t* samples = _samples + (frame - _from) * _channels;
        return {static_cast<float>(samples[0]), static_cast<float>(samples[_channels - 1])};
    }

    std::shared_ptr<const Clip> _clip;
    std::size_t _channels;
    // The samples that can be read now: all of them, or the decoded piece of a file.
    const std::int16_t* _samples = nullptr;
    std::size_t _from = 0, _frames = 0;
    Frame _first{};
    bool _hasBegun = false;

    std::unique_ptr<SoundFile> _file;  // opened at the first read
    std::vector<std::int16_t> _piece;
};

}  // namespace engine
