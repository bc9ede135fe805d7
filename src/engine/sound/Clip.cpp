#include "engine/sound/Clip.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <span>

namespace engine {

namespace {

constexpr int maxSeconds = 600;

// The file in memory as the decoder wants to see it.
struct MemoryFile {
    const std::string& Bytes;
    sf_count_t Place = 0;

    sf_count_t Size() const { return static_cast<sf_count_t>(Bytes.size()); }

    static MemoryFile& Of(void* file) { return *static_cast<MemoryFile*>(file); }
    static sf_count_t Size(void* file) { return Of(file).Size(); }
    static sf_count_t Tell(void* file) { return Of(file).Place; }
    static sf_count_t Seek(sf_count_t offset, int whence, void* file) {
        MemoryFile& self = Of(file);
        const sf_count_t base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? self.Place : self.Size();
        return self.Place = std::clamp<sf_count_t>(base + offset, 0, self.Size());
    }
    static sf_count_t Read(void* to, sf_count_t count, void* file) {
        MemoryFile& self = Of(file);
        count = std::clamp<sf_count_t>(count, 0, self.Size() - self.Place);
        std::memcpy(to, self.Bytes.data() + self.Place, static_cast<std::size_t>(count));
        self.Place += count;
        return count;
    }
    static sf_count_t Write(const void*, sf_count_t, void*) { return 0; }
};

}  // namespace

Result<Clip> ReadClip(const std::string& bytes) {
    MemoryFile file{bytes};
    SF_VIRTUAL_IO access{
        MemoryFile::Size, MemoryFile::Seek, MemoryFile::Read, MemoryFile::Write, MemoryFile::Tell};
    SF_INFO info{};
    const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(
        sf_open_virtual(&access, SFM_READ, &info, &file), sf_close);
    if (!sound) return Fail(std::string("no sound: ") + sf_strerror(nullptr));
    if (info.channels < 1 || info.channels > 2) return Fail("a sound has one or two channels");
    if (info.samplerate < 8000 || info.samplerate > 192'000) return Fail("a sound of an unlikely rate");

    Clip clip{info.samplerate, info.channels, {}};
    // The file's own count may lie, so it is read until it ends.
    constexpr sf_count_t blockFrames = 8192;
    std::vector<float> block(static_cast<std::size_t>(blockFrames * info.channels));
    while (const sf_count_t frames = sf_readf_float(sound.get(), block.data(), blockFrames)) {
        if (frames < 0) return Fail("a broken sound");
        for (const float sample : std::span(block).first(static_cast<std::size_t>(frames * info.channels))) {
            const float heard = std::isnan(sample) ? 0 : std::clamp(sample, -1.0f, 1.0f);
            clip.Samples.push_back(static_cast<std::int16_t>(heard * 32767));
        }
        if (clip.Seconds() > maxSeconds) return Fail("a sound of more than ten minutes");
    }
    if (clip.Samples.empty()) return Fail("an empty sound");
    return clip;
}

}  // namespace engine
