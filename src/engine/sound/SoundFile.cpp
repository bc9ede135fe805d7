#include "engine/sound/SoundFile.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <string>

namespace engine {

SoundFile::SoundFile(std::string_view bytes) : _bytes(bytes) {
    SF_VIRTUAL_IO access{&Size, &Seek, &Read, &Write, &Tell};
    _sound.reset(sf_open_virtual(&access, SFM_READ, &_info, this));
}

Result<SoundFile::Format> SoundFile::Check() const {
    if (!_sound) return Fail(std::string("no sound: ") + sf_strerror(nullptr));
    if (_info.channels < 1 || _info.channels > 2) return Fail("a sound has one or two channels");
    if (_info.samplerate < 8000 || _info.samplerate > 192'000) return Fail("a sound of an unlikely rate");
    return Format{_info.samplerate, _info.channels};
}

std::span<const std::int16_t> SoundFile::Next() {
    constexpr sf_count_t pieceFrames = 2048;
    // The library's own 16-bit samples would overflow in loud Ogg files, and be silent in files of floats.
    _heard.resize(static_cast<std::size_t>(pieceFrames * _info.channels));
    const sf_count_t frames =
        std::max<sf_count_t>(0, sf_readf_float(_sound.get(), _heard.data(), pieceFrames));
    _heard.resize(static_cast<std::size_t>(frames * _info.channels));
    _samples.resize(_heard.size());
    std::ranges::transform(_heard, _samples.begin(), [](float sample) {
        return static_cast<std::int16_t>((std::isnan(sample) ? 0 : std::clamp(sample, -1.0f, 1.0f)) * 32767);
    });
    return _samples;
}

void SoundFile::Rewind() {
    sf_seek(_sound.get(), 0, SEEK_SET);
}

sf_count_t SoundFile::Seek(sf_count_t offset, int whence, void* file) {
    SoundFile& self = Of(file);
    const sf_count_t base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? self._place : Size(file);
    return self._place = std::clamp<sf_count_t>(base + offset, 0, Size(file));
}

sf_count_t SoundFile::Read(void* to, sf_count_t count, void* file) {
    SoundFile& self = Of(file);
    count = std::clamp<sf_count_t>(count, 0, Size(file) - self._place);
    std::memcpy(to, self._bytes.data() + self._place, static_cast<std::size_t>(count));
    self._place += count;
    return count;
}

}  // namespace engine
