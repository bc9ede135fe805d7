#pragma once

#include "engine/base/Result.h"

#include <sndfile.h>

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

/// Decodes a sound file piece by piece. The bytes stay with the caller and must outlive this.
class SoundFile {
public:
    struct Format {
        int Rate = 0;  // sound frames per second, with one sample for each channel
        int Channels = 0;
    };

    explicit SoundFile(std::string_view bytes);
    // Copies aren't allowed, because the decoder keeps the address of this object.
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    /// The format of the file, or a fault if it is no sound that the game can play.
    Result<Format> Check() const;
    /// Returns the next samples, for about a twentieth of a second. None at the end.
    std::span<const std::int16_t> Next();
    /// Goes back to the start. Seeking any other place isn't exact.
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
