#pragma once

#include "engine/base/Result.h"

#include <sndfile.h>

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

/// A sound file in memory, decoded piece by piece. The bytes stay with the caller.
class SoundFile {
public:
    struct Format {
        int Rate = 0;  // frames a second
        int Channels = 0;
    };

    explicit SoundFile(std::string_view bytes);
    // The decoder keeps its address.
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    /// Its form, if this is a sound that we play.
    Result<Format> Open() const;
    /// The next samples, for a twentieth of a second or so; none at the end.
    std::span<const std::int16_t> Next();
    /// Begins anew. Any other place would be found only roughly.
    void Rewind();

private:
    static SoundFile& Of(void* file) { return *static_cast<SoundFile*>(file); }
    static sf_count_t Size(void* file) { return static_cast<sf_count_t>(Of(file)._bytes.size()); }
    static sf_count_t Tell(void* file) { return Of(file)._place; }
    static sf_count_t Seek(sf_count_t offset, int whence, void* file);
    static sf_count_t Read(void* to, sf_count_t count, void* file);
    static sf_count_t Write(const void*, sf_count_t, void*) { return 0; }

    std::string_view _bytes;
    sf_count_t _place = 0;
    SF_INFO _info{};
    std::vector<float> _heard;
    std::vector<std::int16_t> _samples;
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> _sound{nullptr, sf_close};
};

}  // namespace engine
