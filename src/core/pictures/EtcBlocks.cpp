/*
 * Unpacks 64-bit ETC blocks of 4 by 4 pixels: UnpackEtc the colors, UnpackEtcAlpha a separate
 * block of alpha. UnpackEtc tests how the block is written and passes it to one of four readers,
 * two of which share Choose. The later ways have no mark of their own: they show in a color sum
 * that leaves its range, tested in the order red, green, blue. UnpackEtc writes whole pixels and
 * UnpackEtcAlpha just their alpha, so for the same pixels the colors must come first.
 */
#include "core/pictures/PackedBlocks.h"

#include <algorithm>
#include <array>

namespace core {

namespace {

/// These blocks are written from the highest bit of their first byte on.
class HighFirst {
public:
    explicit HighFirst(std::string_view block) {
        // The first of eight bytes ends up in bits 56 to 63. Without the cast, a negative char
        // would set all the bits above it.
        for (const char byte : block.substr(0, 8)) _bits = _bits << 8 | static_cast<std::uint8_t>(byte);
    }
    /// Bits are named by their place above the last one, which is 0.
    int At(int lowest, int count) const {
        return static_cast<int>(_bits >> lowest & ((std::uint64_t{1} << count) - 1));
    }
    // Three bits reach from -4 to 3: 3 stays 3, 4 becomes -4 and 7 becomes -1.
    int Signed(int lowest, int count) const {
        const int value = At(lowest, count), half = 1 << (count - 1);
        return value >= half ? value - 2 * half : value;
    }

private:
    std::uint64_t _bits = 0;
};

int Widened(int value, int bits) {
    // The highest bits are repeated below, so that 0 stays 0 and the greatest value becomes 255:
    // 16 in five bits gives 128 | 4 = 132. It needs at least four bits, or the second shift would
    // be negative.
    return value << (8 - bits) | value >> (2 * bits - 8);
}

Pixel Lighter(const Pixel& color, int by) {
    const auto part = [by](int value) { return std::clamp(value + by, 0, 255); };
    return {part(color.R), part(color.G), part(color.B), color.A};
}

/// Pixels are counted down the columns. Each chooses one of four colors.
int ChoiceOf(const HighFirst& bits, int x, int y) {
    const int pixel = x * 4 + y;
    // The two bits of a choice lie 16 apart. Pixel x = 1, y = 2 is number 6 and uses bits 22 and
    // 6.
    return bits.At(16 + pixel, 1) << 1 | bits.At(pixel, 1);
}

/// Two halves, each with a color that its pixels make lighter or darker.
void ReadHalves(const HighFirst& bits,
    const Pixel& first,
    const Pixel& second,
    bool hasHoles,
    std::span<Pixel, 16> pixels) {
    constexpr std::array<std::array<int, 2>, 8> steps{
        {{2, 8}, {5, 17}, {9, 29}, {13, 42}, {18, 60}, {24, 80}, {33, 106}, {47, 183}}};
    const bool lieAbove = bits.At(32, 1);
    for (int y = 0; y < 4; ++y) {
        for (int x = 0; x < 4; ++x) {
            const bool isSecond = (lieAbove ? y : x) >= 2;
            const auto& [small, large] = steps[static_cast<std::size_t>(bits.At(isSecond ? 34 : 37, 3))];
            const int choice = ChoiceOf(bits, x, y);
            // The low bit of the choice picks the larger step and the high bit makes it darker:
            // with steps 2 and 8, the choices 0 to 3 give +2, +8, -2 and -8. With holes the small
            // step is 0, and choice 2 is the hole.
            const int step = choice & 1 ? large : hasHoles ? 0 : small;
            const Pixel color = Lighter(isSecond ? second : first, choice & 2 ? -step : step);
            pixels[static_cast<std::size_t>(y * 4 + x)] = hasHoles && choice == 2 ? Pixel{0, 0, 0, 0} : color;
        }
    }
}

void Choose(const HighFirst& bits, std::array<Pixel, 4> colors, bool hasHoles, std::span<Pixel, 16> pixels) {
    // The same choice stands for a hole as in ReadHalves. The colors are a copy, so the caller's
    // stay as they are.
    if (hasHoles) colors[2] = {0, 0, 0, 0};
    for (int y = 0; y < 4; ++y) {
        for (int x = 0; x < 4; ++x) {
            pixels[static_cast<std::size_t>(y * 4 + x)] =
                colors[static_cast<std::size_t>(ChoiceOf(bits, x, y))];
        }
    }
}

constexpr std::array distances{3, 6, 11, 16, 23, 32, 41, 64};

/// One color, and another one with a lighter and a darker neighbour.
void ReadOneAndThree(const HighFirst& bits, bool hasHoles, std::span<Pixel, 16> pixels) {
    // Bits 58 and 61 to 63 are passed over, since they serve to lead red out of its range. Times
    // 17 widens four bits to eight, 15 to 255.
    const Pixel one{(bits.At(59, 2) << 2 | bits.At(56, 2)) * 17, bits.At(52, 4) * 17, bits.At(48, 4) * 17};
    const Pixel other{bits.At(44, 4) * 17, bits.At(40, 4) * 17, bits.At(36, 4) * 17};
    // Bit 33 between the two is passed over, as UnpackEtc uses it to tell the ways of writing
    // apart.
    const int distance = distances[static_cast<std::size_t>(bits.At(34, 2) << 1 | bits.At(32, 1))];
    Choose(bits, {one, Lighter(other, distance), other, Lighter(other, -distance)}, hasHoles, pixels);
}

/// Two colors, each a little lighter and darker. Their order is a bit of the distance.
void ReadTwoAndTwo(const HighFirst& bits, bool hasHoles, std::span<Pixel, 16> pixels) {
    const Pixel one{bits.At(59, 4) * 17,
        (bits.At(56, 3) << 1 | bits.At(52, 1)) * 17,
        (bits.At(51, 1) << 3 | bits.At(47, 3)) * 17};
    const Pixel other{bits.At(43, 4) * 17, bits.At(39, 4) * 17, bits.At(35, 4) * 17};
    const auto order = [](const Pixel& color) { return color.R << 16 | color.G << 8 | color.B; };
    // The order is the lowest bit of the index, so exchanging the colors changes the distance. Bit
    // 34 set, bit 32 clear and a first color that isn't the smaller give index 5, which is 32.
    const int distance = distances[static_cast<std::size_t>(
        bits.At(34, 1) << 2 | bits.At(32, 1) << 1 | (order(one) >= order(other)))];
    Choose(bits,
        {Lighter(one, distance),
            Lighter(one, -distance),
            Lighter(other, distance),
            Lighter(other, -distance)},
        hasHoles,
        pixels);
}

/// A slope between the colors of three corners.
void ReadSlope(const HighFirst& bits, std::span<Pixel, 16> pixels) {
    const Pixel corner{Widened(bits.At(57, 6), 6),
        Widened(bits.At(56, 1) << 6 | bits.At(49, 6), 7),
        Widened(bits.At(48, 1) << 5 | bits.At(43, 2) << 3 | bits.At(39, 3), 6)};
    const Pixel right{Widened(bits.At(34, 5) << 1 | bits.At(32, 1), 6),
        Widened(bits.At(25, 7), 7),
        Widened(bits.At(19, 6), 6)};
    const Pixel below{Widened(bits.At(13, 6), 6), Widened(bits.At(6, 7), 7), Widened(bits.At(0, 6), 6)};
    for (int y = 0; y < 4; ++y) {
        for (int x = 0; x < 4; ++x) {
            const auto part = [&](int Pixel::*of) {
                const int start = corner.*of;
                // The corners right and below lie four pixels away, just outside the block, so x =
                // 3 goes three quarters of the way: from 0 to 255 that is (765 + 2) >> 2 = 191.
                // Both ways together can pass 255, hence the clamp.
                const int value = (x * (right.*of - start) + y * (below.*of - start) + 4 * start + 2) >> 2;
                return std::clamp(value, 0, 255);
            };
            pixels[static_cast<std::size_t>(y * 4 + x)] = {part(&Pixel::R), part(&Pixel::G), part(&Pixel::B)};
        }
    }
}

}  // namespace

void UnpackEtc(std::string_view block, bool mayHaveHoles, std::span<Pixel, 16> pixels) {
    const HighFirst bits(block);
    const bool isSecondNear = bits.At(33, 1);
    // Where holes are possible, bit 33 tells whether there are any, and the second color is always
    // a distance.
    const bool hasHoles = mayHaveHoles && !isSecondNear;
    if (!isSecondNear && !mayHaveHoles) {
        const auto color = [&](int at) {
            return Pixel{bits.At(at, 4) * 17, bits.At(at - 8, 4) * 17, bits.At(at - 16, 4) * 17};
        };
        return ReadHalves(bits, color(60), color(56), false, pixels);
    }
    // The second color is told by its distance. One that leads out of the range means another way of writing.
    const Pixel first{bits.At(59, 5), bits.At(51, 5), bits.At(43, 5)};
    const Pixel second{
        first.R + bits.Signed(56, 3), first.G + bits.Signed(48, 3), first.B + bits.Signed(40, 3)};
    const auto isOut = [](int value) { return value < 0 || value > 31; };
    // The first part to leave its range decides, so these tests can't change places: in a block of
    // the first kind, green and blue may be out as well.
    if (isOut(second.R)) return ReadOneAndThree(bits, hasHoles, pixels);
    if (isOut(second.G)) return ReadTwoAndTwo(bits, hasHoles, pixels);
    // A slope has no choices, so it can have no holes either.
    if (isOut(second.B)) return ReadSlope(bits, pixels);
    const auto widened = [](const Pixel& color) {
        return Pixel{Widened(color.R, 5), Widened(color.G, 5), Widened(color.B, 5)};
    };
    // The distance was added in five bits, so widening has to wait until here.
    ReadHalves(bits, widened(first), widened(second), hasHoles, pixels);
}

void UnpackEtcAlpha(std::string_view block, std::span<Pixel, 16> pixels) {
    // Steps down; the steps up are one shorter.
    constexpr std::array<std::array<int, 4>, 16> steps{{{3, 6, 9, 15},
        {3, 7, 10, 13},
        {2, 5, 8, 13},
        {2, 4, 6, 13},
        {3, 6, 8, 12},
        {3, 7, 9, 11},
        {4, 7, 8, 11},
        {3, 5, 8, 11},
        {2, 6, 8, 10},
        {2, 5, 8, 10},
        {2, 4, 8, 10},
        {2, 5, 7, 10},
        {3, 4, 7, 10},
        {1, 2, 3, 10},
        {4, 6, 8, 9},
        {3, 5, 7, 9}}};
    const HighFirst bits(block);
    const auto& row = steps[static_cast<std::size_t>(bits.At(48, 4))];
    for (int i = 0; i < 16; ++i) {
        const int choice = bits.At(45 - 3 * i, 3), step = row[static_cast<std::size_t>(choice & 3)];
        // Choice 3 in the first row goes down by 15 and choice 7 up by 14, each times the factor
        // in bits 52 to 55. A factor of 0 gives all pixels the base alpha.
        const int alpha = bits.At(56, 8) + bits.At(52, 4) * (choice & 4 ? step - 1 : -step);
        // The choices run down the columns while pixels lie in rows: i = 6 is column 1, row 2, and
        // so index 9.
        pixels[static_cast<std::size_t>(i % 4 * 4 + i / 4)].A = std::clamp(alpha, 0, 255);
    }
}

}  // namespace core
