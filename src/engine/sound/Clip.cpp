#include "engine/sound/Clip.h"

#include "engine/run/Tasks.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <utility>

namespace engine {

namespace {

constexpr int maxSeconds = 600;

/// A sound file in memory, decoded piece by piece.
class SoundFile {
public:
    explicit SoundFile(std::string bytes) : _bytes(std::move(bytes)) {
        SF_VIRTUAL_IO access{&Size, &Seek, &Read, &Write, &Tell};
        _sound.reset(sf_open_virtual(&access, SFM_READ, &_info, this));
    }
    // The decoder keeps its address.
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    /// A clip without samples, if this is a sound that we play.
    Result<Clip> Begin() const {
        if (!_sound) return Fail(std::string("no sound: ") + sf_strerror(nullptr));
        if (_info.channels < 1 || _info.channels > 2) return Fail("a sound has one or two channels");
        if (_info.samplerate < 8000 || _info.samplerate > 192'000) return Fail("a sound of an unlikely rate");
        return Clip{_info.samplerate, _info.channels, {}};
    }
    /// The next samples, none at the end.
    std::span<const std::int16_t> Next() {
        constexpr sf_count_t blockFrames = 8192;
        _heard.resize(static_cast<std::size_t>(blockFrames * _info.channels));
        const sf_count_t frames =
            std::max<sf_count_t>(0, sf_readf_float(_sound.get(), _heard.data(), blockFrames));
        _heard.resize(static_cast<std::size_t>(frames * _info.channels));
        _samples.resize(_heard.size());
        std::transform(_heard.begin(), _heard.end(), _samples.begin(), [](float sample) {
            return static_cast<std::int16_t>(
                (std::isnan(sample) ? 0 : std::clamp(sample, -1.0f, 1.0f)) * 32767);
        });
        return _samples;
    }

private:
    static SoundFile& Of(void* file) { return *static_cast<SoundFile*>(file); }
    static sf_count_t Size(void* file) { return static_cast<sf_count_t>(Of(file)._bytes.size()); }
    static sf_count_t Tell(void* file) { return Of(file)._place; }
    static sf_count_t Seek(sf_count_t offset, int whence, void* file) {
        SoundFile& self = Of(file);
        const sf_count_t base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? self._place : Size(file);
        return self._place = std::clamp<sf_count_t>(base + offset, 0, Size(file));
    }
    static sf_count_t Read(void* to, sf_count_t count, void* file) {
        SoundFile& self = Of(file);
        count = std::clamp<sf_count_t>(count, 0, Size(file) - self._place);
        std::memcpy(to, self._bytes.data() + self._place, static_cast<std::size_t>(count));
        self._place += count;
        return count;
    }
    static sf_count_t Write(const void*, sf_count_t, void*) { return 0; }

    std::string _bytes;
    sf_count_t _place = 0;
    SF_INFO _info{};
    std::vector<float> _heard;
    std::vector<std::int16_t> _samples;
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> _sound{nullptr, sf_close};
};

/// What an Ogg file says of itself in its first and last page. To open it would read all pages between.
struct OggHead {
    int Channels = 0;
    int Rate = 0;
    std::uint64_t Frames = 0;
};

std::optional<OggHead> ReadOggHead(std::string_view bytes) {
    constexpr std::size_t page = 28,
                          placeInPage = 6;  // the first page's head; where a page says how far it goes
    constexpr std::string_view start = "\1vorbis";
    const auto number = [bytes](std::size_t at, std::size_t size) {
        std::uint64_t value = 0;
        while (size-- > 0) value = value << 8 | static_cast<std::uint8_t>(bytes.at(at + size));
        return value;
    };
    if (bytes.size() < 2 * page + 2 || !bytes.starts_with("OggS") ||
        bytes.substr(page, start.size()) != start) {
        return std::nullopt;
    }
    const std::size_t lastPage = bytes.rfind("OggS");
    if (lastPage + page > bytes.size()) return std::nullopt;
    const OggHead head{static_cast<int>(number(page + 11, 1)),
        static_cast<int>(number(page + 12, 4)),
        number(lastPage + placeInPage, 8)};
    const bool isLikely = head.Channels >= 1 && head.Channels <= 2 && head.Rate >= 8000 &&
                          head.Rate <= 192'000 &&
                          head.Frames <= std::uint64_t{maxSeconds} * static_cast<std::uint64_t>(head.Rate);
    return isLikely ? std::optional(head) : std::nullopt;
}

void Decode(Clip& clip, Clip::Decoding& state, std::string bytes) {
    const auto channels = static_cast<std::size_t>(clip.Channels);
    clip.Samples.resize(state.Frames * channels);  // here, since so much fresh memory takes its time, too
    SoundFile file(std::move(bytes));
    const auto begun = file.Begin();
    if (begun && begun->Channels == clip.Channels) {
        auto to = clip.Samples.begin();
        for (auto samples = file.Next(); !samples.empty() && to != clip.Samples.end();
             samples = file.Next()) {
            const auto left = static_cast<std::size_t>(clip.Samples.end() - to);
            to = std::copy_n(samples.begin(), std::min(left, samples.size()), to);
            state.Done.store(
                static_cast<std::size_t>(to - clip.Samples.begin()) / channels, std::memory_order_release);
        }
    }
    state.Done.store(state.Frames, std::memory_order_release);  // what is missing is silent
}

}  // namespace

Result<Clip> ReadClip(std::string bytes) {
    SoundFile file(std::move(bytes));
    auto clip = file.Begin();
    if (!clip) return clip;
    for (auto samples = file.Next(); !samples.empty(); samples = file.Next()) {
        clip->Samples.insert(clip->Samples.end(), samples.begin(), samples.end());
        if (clip->Seconds() > maxSeconds) return Fail("a sound of more than ten minutes");
    }
    if (clip->Samples.empty()) return Fail("an empty sound");
    return clip;
}

Result<std::shared_ptr<const Clip>> OpenClip(std::string bytes) {
    constexpr int longSeconds = 5;
    const auto head = ReadOggHead(bytes);
    if (!head || head->Frames <= static_cast<std::uint64_t>(longSeconds * head->Rate)) {
        auto whole = ReadClip(std::move(bytes));
        if (!whole) return Fail(whole.Fault());
        return std::make_shared<const Clip>(std::move(*whole));
    }
    const auto state = std::make_shared<Clip::Decoding>();
    state->Frames = head->Frames;
    const auto clip = std::make_shared<Clip>(Clip{head->Rate, head->Channels, {}, state});
    Tasks().Run(
        [clip, state, bytes = std::move(bytes)]() mutable { Decode(*clip, *state, std::move(bytes)); });
    return std::shared_ptr<const Clip>(clip);
}

}  // namespace engine
