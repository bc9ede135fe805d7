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

/// Reads a clip's frames one after another, over and over. A file is decoded on the way, a piece at a time:
/// to go back means to begin anew, to leap ahead costs the way there.
class ClipReader {
public:
    using Frame = std::array<float, 2>;  // left and right, as loud as samples are

    explicit ClipReader(std::shared_ptr<const Clip> clip);
    ~ClipReader();
    ClipReader(ClipReader&&) noexcept;
    ClipReader& operator=(ClipReader&&) noexcept;

    const Clip& Source() const { return *_clip; }

    /// Of a file that can't be decoded any further, the rest is silent.
    Frame At(std::size_t frame) {
        // Where a loop closes, a sound lies between its last frame and this one.
        if (frame == 0 && _hasBegun) return _first;
        if (frame - _from >= _frames) ReadTo(frame);
        return InPiece(frame);
    }

    /// The samples from a frame on, as many as can be read right now: at least that frame's.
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
    // What can be read right now: all samples, or a piece of the file's.
    const std::int16_t* _samples = nullptr;
    std::size_t _from = 0, _frames = 0;
    Frame _first{};
    bool _hasBegun = false;

    std::unique_ptr<SoundFile> _file;  // once it is heard
    std::vector<std::int16_t> _piece;
};

}  // namespace engine
