#include "engine/sound/Clip.h"

#include "engine/sound/SoundFile.h"

#include <optional>
#include <string_view>
#include <utility>

namespace engine {

namespace {

constexpr int MaxSeconds = 600;
// A limit for unpacked sounds, because silence packs very well.
constexpr std::size_t MaxSamples = (32 << 20) / sizeof(std::int16_t);

/// The first and last page of an Ogg file, which say its form and length. Opening the file would read all
/// pages in between.
struct OggHead {
    int Channels = 0;
    int Rate = 0;
    std::uint64_t Frames = 0;
};

std::optional<OggHead> ReadOggHead(std::string_view bytes) {
    constexpr std::size_t page = 28;        // the bytes in the head of an Ogg page
    constexpr std::size_t placeInPage = 6;  // from this byte on, the head has the time at the end of the page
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
                          head.Frames <= std::uint64_t{MaxSeconds} * static_cast<std::uint64_t>(head.Rate);
    return isLikely ? std::optional(head) : std::nullopt;
}

}  // namespace

Result<Clip> ReadClip(const std::string& bytes) {
    SoundFile file(bytes);
    const auto format = file.Check();
    if (!format) return Fail(format.Fault());
    Clip clip{format->Rate, format->Channels, {}};
    for (auto samples = file.Next(); !samples.empty(); samples = file.Next()) {
        clip.Samples.insert(clip.Samples.end(), samples.begin(), samples.end());
        if (clip.Seconds() > MaxSeconds) return Fail("a sound of more than ten minutes");
        if (clip.Samples.size() > MaxSamples) return Fail("a sound of more than 32 MB");
    }
    if (clip.Samples.empty()) return Fail("an empty sound");
    return clip;
}

Result<Clip> OpenClip(std::string bytes) {
    const auto head = ReadOggHead(bytes);
    if (!head || head->Frames == 0) return ReadClip(bytes);
    return Clip{head->Rate, head->Channels, {}, Clip::InFile{std::move(bytes), head->Frames}};
}

}  // namespace engine
