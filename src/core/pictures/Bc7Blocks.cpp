#include "core/pictures/PackedBlocks.h"

#include <array>
#include <bit>
#include <string_view>
#include <utility>

namespace core {

namespace {

/// A block is written in one of eight ways. Its pixels belong to up to three groups; each group has two end
/// colors, and each pixel a place between them. What has no bits isn't there.
struct Mode {
    int Groups;
    int ShapeBits;     // which of the shapes below the groups have
    int RotationBits;  // another part of the color has changed places with alpha
    int SwapBits;      // color and alpha exchange their places between the ends
    int ColorBits, AlphaBits;
    bool HasLowBits;     // one more bit below each end's parts
    bool SharesLowBits;  // the same for both ends of a group
    int PlaceBits, AlphaPlaceBits;
};
constexpr std::array<Mode, 8> modes{{
    {3, 4, 0, 0, 4, 0, true, false, 3, 0},
    {2, 6, 0, 0, 6, 0, true, true, 3, 0},
    {3, 6, 0, 0, 5, 0, false, false, 2, 0},
    {2, 6, 0, 0, 7, 0, true, false, 2, 0},
    {1, 0, 2, 1, 5, 6, false, false, 2, 3},
    {1, 0, 2, 0, 7, 8, false, false, 2, 2},
    {1, 0, 0, 0, 7, 7, true, false, 4, 0},
    {2, 6, 0, 0, 5, 5, true, false, 2, 0},
}};

// One bit for each pixel, the first one lowest.
constexpr std::array<std::uint16_t, 64> shapesOfTwo{0xCCCC,
    0x8888,
    0xEEEE,
    0xECC8,
    0xC880,
    0xFEEC,
    0xFEC8,
    0xEC80,
    0xC800,
    0xFFEC,
    0xFE80,
    0xE800,
    0xFFE8,
    0xFF00,
    0xFFF0,
    0xF000,
    0xF710,
    0x008E,
    0x7100,
    0x08CE,
    0x008C,
    0x7310,
    0x3100,
    0x8CCE,
    0x088C,
    0x3110,
    0x6666,
    0x366C,
    0x17E8,
    0x0FF0,
    0x718E,
    0x399C,
    0xAAAA,
    0xF0F0,
    0x5A5A,
    0x33CC,
    0x3C3C,
    0x55AA,
    0x9696,
    0xA55A,
    0x73CE,
    0x13C8,
    0x324C,
    0x3BDC,
    0x6996,
    0xC33C,
    0x9966,
    0x0660,
    0x0272,
    0x04E4,
    0x4E40,
    0x2720,
    0xC936,
    0x936C,
    0x39C6,
    0x639C,
    0x9336,
    0x9CC6,
    0x817E,
    0xE718,
    0xCCF0,
    0x0FCC,
    0x7744,
    0xEE22};
// Two bits for each pixel.
constexpr std::array<std::uint32_t, 64> shapesOfThree{0xAA685050,
    0x6A5A5040,
    0x5A5A4200,
    0x5450A0A8,
    0xA5A50000,
    0xA0A05050,
    0x5555A0A0,
    0x5A5A5050,
    0xAA550000,
    0xAA555500,
    0xAAAA5500,
    0x90909090,
    0x94949494,
    0xA4A4A4A4,
    0xA9A59450,
    0x2A0A4250,
    0xA5945040,
    0x0A425054,
    0xA5A5A500,
    0x55A0A0A0,
    0xA8A85454,
    0x6A6A4040,
    0xA4A45000,
    0x1A1A0500,
    0x0050A4A4,
    0xAAA59090,
    0x14696914,
    0x69691400,
    0xA08585A0,
    0xAA821414,
    0x50A4A450,
    0x6A5A0200,
    0xA9A58000,
    0x5090A0A8,
    0xA8A09050,
    0x24242424,
    0x00AA5500,
    0x24924924,
    0x24499224,
    0x50A50A50,
    0x500AA550,
    0xAAAA4444,
    0x66660000,
    0xA5A0A5A0,
    0x50A050A0,
    0x69286928,
    0x44AAAA44,
    0x66666600,
    0xAA444444,
    0x54A854A8,
    0x95809580,
    0x96969600,
    0xA85454A8,
    0x80959580,
    0xAA141414,
    0x96960000,
    0xAAAA1414,
    0xA05050A0,
    0xA0A5A5A0,
    0x96000000,
    0x40804080,
    0xA9A8A9A8,
    0xAAAAAA44,
    0x2A4A5254};

// One pixel of each group lies in the lower half of the places, which saves its highest bit: the first pixel
// in the first group, in the others one that each shape has, here as a hexadecimal digit.
constexpr std::string_view secondOfTwo = "ffffffffffffffff"
                                         "f282288f28228822"
                                         "ff6828ff28222ff6"
                                         "6268ff22fffff22f";
constexpr std::string_view secondOfThree = "33ff83ff88666533"
                                           "338f336a588685ff"
                                           "8f356a8ff3f5ffff"
                                           "3f55585a5a8dfc33";
constexpr std::string_view thirdOfThree = "f883ff38fffffff8"
                                          "f8f3f8f83f6affa8"
                                          "f3faa89a6f8f3668"
                                          "f3ffffffffff3ff8";

std::size_t GroupOf(const Mode& mode, unsigned shape, unsigned pixel) {
    if (mode.Groups == 2) return shapesOfTwo[shape] >> pixel & 1;
    if (mode.Groups == 3) return shapesOfThree[shape] >> 2 * pixel & 3;
    return 0;
}

bool IsInLowerHalf(const Mode& mode, unsigned shape, unsigned pixel) {
    const auto is = [&](std::string_view digits) { return "0123456789abcdef"[pixel] == digits[shape]; };
    return pixel == 0 || (mode.Groups == 2 && is(secondOfTwo)) ||
           (mode.Groups == 3 && (is(secondOfThree) || is(thirdOfThree)));
}

/// From one end to the other in 64 steps.
int Mix(int from, int to, unsigned place, int placeBits) {
    constexpr std::array<std::array<int, 16>, 3> shares{{
        {0, 21, 43, 64},
        {0, 9, 18, 27, 37, 46, 55, 64},
        {0, 4, 9, 13, 17, 21, 26, 30, 34, 38, 43, 47, 51, 55, 60, 64},
    }};
    const int share = shares[static_cast<std::size_t>(placeBits - 2)][place];
    return (from * (64 - share) + to * share + 32) >> 6;
}

using Color = std::array<int, 4>;  // red, green, blue, alpha

/// The colors at both ends of each group.
std::array<Color, 6> ReadEnds(const Mode& mode, const BlockBits& bits, int& at) {
    std::array<Color, 6> ends{};
    const std::size_t count = static_cast<std::size_t>(mode.Groups) * 2;
    for (std::size_t part = 0; part < 4; ++part) {
        const int width = part < 3 ? mode.ColorBits : mode.AlphaBits;
        for (std::size_t end = 0; end < count; ++end, at += width) {
            ends[end][part] = static_cast<int>(bits.At(at, width));
        }
    }
    for (std::size_t end = 0; end < count; ++end) {
        const int low = static_cast<int>(bits.At(at, 1));
        if (mode.HasLowBits && (!mode.SharesLowBits || end % 2 == 1)) ++at;
        for (std::size_t part = 0; part < 4; ++part) {
            int& value = ends[end][part];
            int width = part < 3 ? mode.ColorBits : mode.AlphaBits;
            if (width == 0) {
                value = 255;
                continue;
            }
            if (mode.HasLowBits) {
                value = value << 1 | low;
                ++width;
            }
            value = value << (8 - width) | value >> (2 * width - 8);
        }
    }
    return ends;
}

}  // namespace

bool UnpackBc7(const BlockBits& bits, std::span<Pixel, 16> pixels) {
    const auto number = static_cast<std::size_t>(std::countr_zero(bits.At(0, 8)));
    if (number >= modes.size()) return false;
    const Mode& mode = modes[number];
    int at = static_cast<int>(number) + 1;
    const auto take = [&](int count) {
        at += count;
        return bits.At(at - count, count);
    };
    const unsigned shape = take(mode.ShapeBits), rotation = take(mode.RotationBits);
    const bool isSwapped = take(mode.SwapBits) != 0;
    const std::array<Color, 6> ends = ReadEnds(mode, bits, at);

    std::array<unsigned, 16> places{}, alphaPlaces{};
    for (unsigned i = 0; i < 16; ++i) places[i] = take(mode.PlaceBits - IsInLowerHalf(mode, shape, i));
    int placeBits = mode.PlaceBits, alphaPlaceBits = mode.AlphaPlaceBits;
    if (alphaPlaceBits > 0) {
        for (unsigned i = 0; i < 16; ++i) alphaPlaces[i] = take(alphaPlaceBits - (i == 0));
    } else {
        alphaPlaces = places;
        alphaPlaceBits = placeBits;
    }
    if (isSwapped) {
        std::swap(places, alphaPlaces);
        std::swap(placeBits, alphaPlaceBits);
    }
    for (unsigned i = 0; i < 16; ++i) {
        const std::size_t first = GroupOf(mode, shape, i) * 2;
        const Color &from = ends[first], &to = ends[first + 1];
        Color color{};
        for (std::size_t part = 0; part < 3; ++part) {
            color[part] = Mix(from[part], to[part], places[i], placeBits);
        }
        color[3] = Mix(from[3], to[3], alphaPlaces[i], alphaPlaceBits);
        if (rotation > 0) std::swap(color[3], color[rotation - 1]);
        pixels[i] = {color[0], color[1], color[2], color[3]};
    }
    return true;
}

}  // namespace core
