#include "engine/draw/KeptDrawings.h"

#include "engine/base/Format.h"
#include "engine/data/PictureSize.h"
#include "engine/draw/Texture.h"
#include "engine/run/Derived.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {

namespace {

// A drawing as packed numbers. Most drawings consist of long rows of one color. The first two numbers are
// width and height. Then come groups of pixels. Each begins with its count of pixels times 2. If 1 is added
// to that, one color follows for the whole group, otherwise one for each pixel.
using DrawingNumbers = std::vector<std::uint32_t>;

DrawingNumbers PackDrawing(const Pixels& pixels) {
    constexpr std::size_t shortest = 3;  // shorter rows of one color don't get a group of their own
    const auto& colors = pixels.Colors;
    DrawingNumbers packed{
        static_cast<std::uint32_t>(pixels.Width), static_cast<std::uint32_t>(pixels.Height)};
    std::size_t single = 0;  // the first pixel that isn't packed yet
    const auto addSingle = [&](std::size_t end) {
        if (end == single) return;
        packed.push_back(static_cast<std::uint32_t>(end - single) << 1);
        packed.insert(packed.end(), colors.data() + single, colors.data() + end);
    };
    for (std::size_t from = 0, to = 0; from < colors.size(); from = to) {
        while (to < colors.size() && colors[to] == colors[from]) ++to;
        if (to - from < shortest) continue;
        addSingle(from);
        packed.insert(packed.end(), {static_cast<std::uint32_t>(to - from) << 1 | 1, colors[from]});
        single = to;
    }
    addSingle(colors.size());
    return packed;
}

std::optional<Pixels> UnpackDrawing(std::string_view bytes) {
    DrawingNumbers packed(bytes.size() / sizeof(std::uint32_t));
    if (packed.size() < 2) return std::nullopt;
    std::memcpy(packed.data(), bytes.data(), packed.size() * sizeof packed[0]);
    constexpr std::uint32_t largest = Texture::LargestSide;
    if (packed[0] > largest || packed[1] > largest) return std::nullopt;
    Pixels pixels{static_cast<int>(packed[0]), static_cast<int>(packed[1]), {}};
    auto& colors = pixels.Colors;
    colors.resize(std::size_t{packed[0]} * packed[1]);
    std::size_t done = 0;
    for (std::size_t at = 2; at < packed.size();) {
        const std::uint32_t count = packed[at] >> 1;
        const bool isRow = packed[at++] & 1;
        if (count > colors.size() - done || (isRow ? 1 : count) > packed.size() - at) return std::nullopt;
        if (isRow) {
            std::fill_n(colors.data() + done, count, packed[at++]);
        } else {
            std::copy_n(packed.data() + at, count, colors.data() + done);
            at += count;
        }
        done += count;
    }
    if (done != colors.size()) return std::nullopt;
    return pixels;
}

std::string NameOf(std::string_view file, float scale) {
    // Without its last bits, since the same size is often computed with other rounding errors.
    const std::uint32_t rounded = (std::bit_cast<std::uint32_t>(scale) + 8) >> 4;
    return Format("drawing {0} {1} {2}", std::hash<std::string_view>{}(file), file.size(), rounded);
}

/// Finds the pixels that were once made of a file, or makes and keeps them.
template <class Make>
Result<Pixels> Kept(std::string_view file, float scale, Make make) {
    const std::string name = NameOf(file, scale);
    const auto kept = Derived().Find(name);
    if (kept) {
        if (auto pixels = UnpackDrawing(*kept)) return std::move(*pixels);
    }
    Result<Pixels> made = make();
    if (!made || kept) return made;
    DrawingNumbers packed = PackDrawing(*made);
    // Photos hardly get smaller. A few of them would fill the cache, and then each start would begin a new
    // one. Only their names are kept, so that `KeepPng` doesn't read them again.
    if (packed.size() >= made->Colors.size() / 2) packed.clear();
    Derived().Keep(name, {reinterpret_cast<const char*>(packed.data()), packed.size() * sizeof packed[0]});
    return made;
}

/// Whether to make a picture that nobody needs yet.
bool IsWorthMaking(std::string_view file, float scale, const Result<Vec2>& size) {
    if (!size) return false;
    const float pixels = size->X * size->Y * scale * scale;
    return Derived().HasRoomAhead(
        NameOf(file, scale), static_cast<std::size_t>(pixels) * sizeof(std::uint32_t) / 2);
}

}  // namespace

Result<Pixels> DrawKeptSvg(std::string_view text, float scale) {
    return Kept(text, scale, [&] { return DrawSvg(text, scale); });
}

Result<Pixels> ReadKeptPng(std::string_view file) {
    return Kept(file, 1, [&] { return ReadPng(file); });
}

void KeepPng(std::string_view file) {
    if (IsWorthMaking(file, 1, SizeOfPicture(file))) (void)ReadKeptPng(file);
}

void KeepSvg(std::string_view text, float scale) {
    if (IsWorthMaking(text, scale, SizeOfSvg(text))) (void)DrawKeptSvg(text, scale);
}

}  // namespace engine
