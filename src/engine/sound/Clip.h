#pragma once

#include "engine/base/Result.h"

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

/// A decoded sound, whole in memory. An asset: `Assets().Get<Clip>("sounds/win.ogg")`.
struct Clip {
    int Rate = 0;      // frames a second
    int Channels = 0;  // 1 or 2
    std::vector<std::int16_t> Samples;

    /// While a worker still decodes it: how long it will be, and how far it is.
    struct Decoding {
        std::size_t Frames = 0;
        std::atomic<std::size_t> Done = 0;
    };
    std::shared_ptr<const Decoding> Behind = {};  // none: all is there

    std::size_t Frames() const {
        return Behind ? Behind->Frames : Samples.size() / static_cast<std::size_t>(Channels);
    }
    double Seconds() const { return static_cast<double>(Frames()) / Rate; }
    /// So many frames may be read from any thread. What lies behind them is still being written.
    std::size_t ReadyFrames() const {
        return Behind ? Behind->Done.load(std::memory_order_acquire) : Frames();
    }
};

/// Reads WAV, Ogg, FLAC and MP3. Refuses more than two channels and more than ten minutes.
Result<Clip> ReadClip(std::string bytes);

/// The same, but music in Ogg is decoded by a worker while it plays already, so that no frame waits for it.
Result<std::shared_ptr<const Clip>> OpenClip(std::string bytes);

}  // namespace engine
