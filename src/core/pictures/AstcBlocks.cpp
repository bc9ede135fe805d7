/*
 * Unpacks one 128-bit ASTC block into 8-bit pixels. UnpackAstc hands plain blocks to ReadPlain;
 * for others ReadGrid finds how the shares, the weights between two end colors, are laid out, and
 * ReadGroups reads the end colors from the room the shares leave. Colors and shares are both
 * numbers of odd ranges, which ReadNumbers splits into bits and digits before ColorPart or Share
 * spreads them to full scale. ReadGroups lowers sharesEnd as it takes fields from below the
 * shares, so the order of the steps matters. A block that breaks a rule gives false before a pixel
 * is written.
 */
#include "core/pictures/PackedBlocks.h"

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

namespace core {

namespace {

// ---- Numbers of odd ranges, packed without gaps --------------------------------------------------------

/// Some bits, and perhaps a digit above them that has three or five values. Five digits of three values share
/// 8 bits, three digits of five values share 7.
struct Range {
    // The digit counts above the bits: {3, 5} has 8 * 5 = 40 values, and with DigitValues 0 there
    // are bits alone.
    int Bits;
    int DigitValues = 0;

    // Digits of a group that isn't full still take whole bits, rounded up: two digits of three
    // values need (16 + 4) / 5 = 4 bits, two of five values (14 + 2) / 3 = 5. ReadNumbers finds
    // its end by this.
    int BitsFor(int count) const {
        const int digits = DigitValues == 3   ? (8 * count + 4) / 5
                           : DigitValues == 5 ? (7 * count + 2) / 3
                                              : 0;
        return count * Bits + digits;
    }
};

struct Number {
    int Bits = 0, Digit = 0;
};

constexpr int Bit(unsigned bits, int at) {
    return static_cast<int>(bits >> at & 1);
}
constexpr int Two(unsigned bits, int at) {
    return static_cast<int>(bits >> at & 3);
}

// A digit in two bits never needs the pattern 3, so 3 serves as a mark: the digit there is 2, or
// its neighbour is, and the other bits move up to fill the gap.
std::array<int, 5> DigitsOfThree(unsigned packed) {
    std::array<int, 5> digits{};
    unsigned rest = packed & 31;
    // Bits 2 to 4 all set mean that the last two digits are 2. The top three bits are then free
    // and stand in for the three that made the mark.
    if ((packed >> 2 & 7) == 7) {
        rest = (packed >> 5) << 2 | (packed & 3);
        digits[3] = digits[4] = 2;
    } else if (Two(packed, 5) == 3) {
        digits[3] = Bit(packed, 7);
        digits[4] = 2;
    } else {
        digits[3] = Two(packed, 5);
        digits[4] = Bit(packed, 7);
    }
    if (Two(rest, 0) == 3) {
        // The lower bit counts only when the upper one is clear, so the patterns 2 and 3 both give
        // 2 and the digit stays in range.
        digits[0] = Bit(rest, 3) << 1 | (Bit(rest, 2) & ~Bit(rest, 3));
        digits[1] = Bit(rest, 4);
        digits[2] = 2;
    } else if (Two(rest, 2) == 3) {
        digits[0] = Two(rest, 0);
        digits[1] = digits[2] = 2;
    } else {
        digits[0] = Bit(rest, 1) << 1 | (Bit(rest, 0) & ~Bit(rest, 1));
        digits[1] = Two(rest, 2);
        digits[2] = Bit(rest, 4);
    }
    return digits;
}

std::array<int, 5> DigitsOfFive(unsigned packed) {
    const int low = Bit(packed, 0);
    // Here the first two digits are both 4. The mask by low keeps the third at 4 or below.
    if (Two(packed, 1) == 3 && Two(packed, 5) == 0) {
        return {4, 4, low << 2 | (Bit(packed, 4) & ~low) << 1 | (Bit(packed, 3) & ~low)};
    }
    std::array<int, 5> digits{};
    unsigned rest = packed & 31;
    if (Two(packed, 1) == 3) {
        digits[2] = 4;
        // Bits 5 and 6 come in inverted. Both being clear was dealt with above, so bits 1 and 2 of
        // rest are never both set, and rest & 7 is at most 5.
        rest = (packed >> 3 & 3) << 3 | (~packed >> 5 & 3) << 1 | (packed & 1);
    } else {
        digits[2] = Two(packed, 5);
    }
    // 5 is one more than a digit can be, so it marks a second digit of 4, and the first is then
    // found in the upper two bits.
    const bool isFour = (rest & 7) == 5;
    digits[0] = isFour ? Two(rest, 3) : static_cast<int>(rest & 7);
    digits[1] = isFour ? 4 : Two(rest, 3);
    return digits;
}

/// The packed digits lie in pieces behind the bits of each number.
template <std::size_t Most>
std::array<Number, Most> ReadNumbers(const BlockBits& bits, int at, Range range, int count) {
    // How many bits of the packed digits follow each number. Five numbers of {1, 3} lie as 1+2,
    // 1+2, 1+1, 1+2 and 1+1 bits, 13 in all, as BitsFor says.
    constexpr std::array piecesOfThree{2, 2, 1, 2, 1}, piecesOfFive{3, 2, 2, 0, 0};
    const int end = at + range.BitsFor(count);
    const auto take = [&](int width) {
        // The place moves on by the full width even when fewer bits are read. Past the end the
        // count becomes 0, so bits of the next field don't get into the digits.
        const int from = std::exchange(at, at + width);
        return bits.At(from, std::clamp(end - from, 0, width));  // the last group may be cut short
    };
    const int group = range.DigitValues == 3 ? 5 : range.DigitValues == 5 ? 3 : 1;
    const auto& pieces = range.DigitValues == 3 ? piecesOfThree : piecesOfFive;
    std::array<Number, Most> numbers{};
    for (int first = 0; first < count; first += group) {
        unsigned packed = 0;
        int width = 0;
        for (int i = 0; i < group; ++i) {
            const auto value = static_cast<int>(take(range.Bits));
            // A group is gone through whole, so its tail may lie past count. Those values are
            // dropped; count itself must not exceed Most.
            if (first + i < count) numbers[static_cast<std::size_t>(first + i)].Bits = value;
            if (range.DigitValues == 0) continue;
            const int piece = pieces[static_cast<std::size_t>(i)];
            packed |= take(piece) << width;
            width += piece;
        }
        if (range.DigitValues == 0) continue;
        const auto digits = range.DigitValues == 3 ? DigitsOfThree(packed) : DigitsOfFive(packed);
        for (int i = 0; i < group && first + i < count; ++i) {
            numbers[static_cast<std::size_t>(first + i)].Digit = digits[static_cast<std::size_t>(i)];
        }
    }
    return numbers;
}

// Fills width from the top with copies of the bits, the last one cut off: 101 in 8 bits becomes
// 10110110, or 182. count must be at least 1, or the loop would not move on.
int Repeat(int bits, int count, int width) {
    int value = 0;
    for (int at = width - count; at > -count; at -= count) value |= at >= 0 ? bits << at : bits >> -at;
    return value;
}

/// How a number with a digit is spread without a division. The format fixes every rounding.
struct Spread {
    int ForDigit, ForBits, Shift;

    // For {1, 3} and a width of 8, digit 1 with bit 0 gives 204 >> 2 = 51. With bit 1 it gives 204
    // ^ 511 = 307, then 307 >> 2 = 76, and the top bit makes it 204. The two are mirrored and add
    // up to 255.
    int Of(Number number, int width) const {
        const int turned = number.Bits & 1 ? (2 << width) - 1 : 0;  // odd numbers count from the other end
        const int value = (number.Digit * ForDigit + ((number.Bits >> 1) * ForBits >> Shift)) ^ turned;
        return (turned & 1 << (width - 1)) | value >> 2;
    }
};

/// 0 to 255.
int ColorPart(Number number, Range range) {
    // Indexed by the plain bits of the range. The first entry is empty because ReadGroups has no
    // range with a digit and no bits.
    constexpr std::array<Spread, 7> three{
        {{}, {204, 0, 0}, {93, 278, 0}, {44, 133, 0}, {22, 65, 0}, {11, 129, 2}, {5, 257, 4}}};
    constexpr std::array<Spread, 7> five{
        {{}, {113, 0, 0}, {54, 268, 0}, {26, 261, 1}, {13, 129, 1}, {6, 257, 3}}};
    if (range.DigitValues == 0) return Repeat(number.Bits, range.Bits, 8);
    return (range.DigitValues == 3 ? three : five)[static_cast<std::size_t>(range.Bits)].Of(number, 8);
}

/// 0 to 64.
int Share(Number number, Range range) {
    constexpr std::array<Spread, 4> three{{{}, {50, 0, 0}, {23, 69, 0}, {11, 33, 0}}};
    constexpr std::array<Spread, 4> five{{{}, {28, 0, 0}, {13, 66, 0}}};
    // Three values stand first, five values from index 5 on. After the last step below they become
    // 0, 32, 64 and 0, 16, 32, 48, 64.
    constexpr std::array digitsAlone{0, 32, 63, 0, 0, 0, 16, 32, 47, 63};
    int share = 0;
    if (range.DigitValues == 0) {
        share = Repeat(number.Bits, range.Bits, 6);
    } else if (range.Bits == 0) {
        share = digitsAlone[static_cast<std::size_t>(number.Digit + (range.DigitValues == 5 ? 5 : 0))];
    } else {
        share = (range.DigitValues == 3 ? three : five)[static_cast<std::size_t>(range.Bits)].Of(number, 6);
    }
    // Six bits end at 63, but the mix counts to 64. The upper half moves up by one, so that the
    // far end color can be reached in full.
    return share > 32 ? share + 1 : share;
}

// ---- How a block is written ----------------------------------------------------------------------------

/// Shares stand on a grid that may be coarser than the pixels. A second layer of them serves one part of the
/// color alone.
struct Grid {
    // With two layers, the two shares of one grid point stand next to each other in the block.
    int Width, Height, Layers;
    Range Shares;

    int Count() const { return Width * Height * Layers; }
    int Bits() const { return Shares.BitsFor(Count()); }
};

// Mode 0x042 has 2 in its lowest bits, a = 2 and b = 0, which makes a grid of 4 by 4. The range
// index is -2 + 4 = 2, so each share has 2 bits and all take 32.
std::optional<Grid> ReadGrid(const BlockBits& bits, int blockWidth, int blockHeight) {
    constexpr std::array<Range, 12> ranges{
        {{1}, {0, 3}, {2}, {0, 5}, {1, 3}, {3}, {1, 5}, {2, 3}, {4}, {2, 5}, {3, 3}, {5}}};
    const unsigned mode = bits.At(0, 11);
    const int a = Two(mode, 5), b = Two(mode, 7);
    // The range index has three bits, of which bit 4 is the lowest. Its values 0 and 1 are not
    // used, hence the 2 taken off.
    int width = 0, height = 0, range = Bit(mode, 4) - 2;
    bool isFine = Bit(mode, 9), hasLayers = Bit(mode, 10);
    if (Two(mode, 0) != 0) {
        range += Two(mode, 0) << 1;
        switch (Two(mode, 2)) {
        case 0:
            width = b + 4, height = a + 2;
            break;
        case 1:
            width = b + 8, height = a + 2;
            break;
        case 2:
            width = a + 2, height = b + 8;
            break;
        default:
            width = b < 2 ? a + 2 : b, height = b < 2 ? b + 6 : a + 2;
        }
    } else {
        range += Two(mode, 2) << 1;
        switch (b) {
        case 0:
            width = 12, height = a + 2;
            break;
        case 1:
            width = a + 2, height = 12;
            break;
        case 2:
            width = a + 6, height = Two(mode, 9) + 6;
            // Bits 9 and 10 have just been used for the height, so they can't also tell the range
            // and the layers.
            isFine = hasLayers = false;
            break;
        default:
            if (a > 1) return std::nullopt;
            width = a == 0 ? 6 : 10, height = a == 0 ? 10 : 6;
        }
    }
    // Reached when the lowest four bits of the mode are all 0. It must be tested before range
    // becomes an index.
    if (range < 0) return std::nullopt;
    const Grid grid{
        width, height, hasLayers ? 2 : 1, ranges[static_cast<std::size_t>(range + (isFine ? 6 : 0))]};
    // The limit of 64 also keeps the shares within the arrays of UnpackAstc, and the limit of 96
    // bits leaves at least 32 for all the rest.
    const bool fits = width <= blockWidth && height <= blockHeight && grid.Count() <= 64 &&
                      grid.Bits() >= 24 && grid.Bits() <= 96;
    return fits ? std::optional(grid) : std::nullopt;
}

int SumOf(const Pixel& color) {
    return color.R + color.G + color.B;
}
/// Colors near to gray are stored by their distance from blue.
Pixel Narrowed(const Pixel& color) {
    return {(color.R + color.B) >> 1, (color.G + color.B) >> 1, color.B, color.A};
}
Pixel Clamped(const Pixel& color) {
    const auto clamp = [](int part) { return std::clamp(part, 0, 255); };
    return {clamp(color.R), clamp(color.G), clamp(color.B), clamp(color.A)};
}
// The factor is in 256ths: 128 halves the color, and 255 leaves it just below itself.
Pixel Darker(const Pixel& color, int factor, int alpha) {
    return {color.R * factor >> 8, color.G * factor >> 8, color.B * factor >> 8, alpha};
}

struct Ends {
    Pixel From, To;
};

/// The second number becomes a signed distance; its highest bit belongs to the first.
void Transfer(int& base, int& distance) {
    // With 0x90 and 0xC2 the base becomes 0x48 | 0x80 = 200. The distance becomes 0x21 = 33, which
    // as six signed bits is -31. The base must go first, since it needs the old highest bit of the
    // distance.
    base = base >> 1 | (distance & 0x80);
    distance = distance >> 1 & 0x3F;
    if (distance & 0x20) distance -= 0x40;
}

/// None for colors brighter than white.
std::optional<Ends> ReadEnds(unsigned kind, std::array<int, 8> v) {
    const auto gray = [](int light, int alpha = 255) { return Pixel{light, light, light, alpha}; };
    const auto between = [](const Pixel& from, const Pixel& to) {
        // The order of the two colors carries one more bit of meaning: a darker second color says
        // that both are narrowed. The ends then change places too.
        return SumOf(to) >= SumOf(from) ? Ends{from, to} : Ends{Narrowed(to), Narrowed(from)};
    };
    const auto byDistance = [](const Pixel& from, const Pixel& way) {
        const Pixel to{from.R + way.R, from.G + way.G, from.B + way.B, from.A + way.A};
        // The sign of the whole way decides, before anything is clamped. Narrowing also comes
        // before clamping, as the other order would give different colors near the limits.
        return SumOf(way) >= 0 ? Ends{Clamped(from), Clamped(to)}
                               : Ends{Clamped(Narrowed(to)), Clamped(Narrowed(from))};
    };
    switch (kind) {
    case 0:
        return Ends{gray(v[0]), gray(v[1])};
    case 1: {
        // The first number gives six bits and the second the two above them: 200 and 69 make 50 |
        // 64 = 114, and the far end is 114 + 5 = 119.
        const int light = v[0] >> 2 | (v[1] & 0xC0);
        return Ends{gray(light), Clamped(gray(light + (v[1] & 0x3F)))};
    }
    case 4:
        return Ends{gray(v[0], v[2]), gray(v[1], v[3])};
    case 5:
        Transfer(v[0], v[1]);
        Transfer(v[2], v[3]);
        return Ends{gray(v[0], v[2]), Clamped(gray(v[0] + v[1], v[2] + v[3]))};
    case 6:
    case 10: {
        const bool hasAlpha = kind == 10;
        const Pixel color{v[0], v[1], v[2], hasAlpha ? v[5] : 255};
        return Ends{Darker(color, v[3], hasAlpha ? v[4] : 255), color};
    }
    case 8:
        return between({v[0], v[2], v[4]}, {v[1], v[3], v[5]});
    case 12:
        return between({v[0], v[2], v[4], v[6]}, {v[1], v[3], v[5], v[7]});
    case 9:
    case 13: {
        // Without alpha the last pair is 0 and isn't used, so it does no harm to transfer it as
        // well.
        for (std::size_t i = 0; i < 8; i += 2) Transfer(v[i], v[i + 1]);
        const bool hasAlpha = kind == 13;
        return byDistance({v[0], v[2], v[4], hasAlpha ? v[6] : 255}, {v[1], v[3], v[5], hasAlpha ? v[7] : 0});
    }
    default:
        return std::nullopt;
    }
}

/// Up to four groups of pixels, each with ends of its own.
struct Groups {
    int Count = 1;
    unsigned Shape = 0;
    std::array<Ends, 4> Colors;

    /// Shapes are made by numbers that look like chance, the same ones everywhere.
    std::size_t Of(int x, int y, bool isSmallBlock) const;
};

std::size_t Groups::Of(int x, int y, bool isSmallBlock) const {
    if (Count == 1) return 0;
    // Small blocks have too few pixels for the pattern to show, so they step through it twice as
    // fast.
    if (isSmallBlock) {
        x *= 2;
        y *= 2;
    }
    const unsigned seed = Shape + static_cast<unsigned>(Count - 1) * 1024;
    // The steps rely on unsigned 32-bit wrapping. Another order or a wider type would put pixels
    // into other groups than the encoder meant.
    std::uint32_t chance = seed;
    chance ^= chance >> 15;
    chance -= chance << 17;
    chance += chance << 7;
    chance += chance << 4;
    chance ^= chance >> 5;
    chance += chance << 16;
    chance ^= chance >> 7;
    chance ^= chance >> 3;
    chance ^= chance << 6;
    chance ^= chance >> 17;
    const int bySecondBit = seed & 2 ? 4 : 5, byCount = Count == 3 ? 6 : 5;
    const int forX = seed & 1 ? bySecondBit : byCount, forY = seed & 1 ? byCount : bySecondBit;
    const auto slope = [chance](int at, int shift) {
        const auto part = static_cast<int>(chance >> at & 15);
        return part * part >> shift;
    };
    std::array<int, 4> heights{};
    for (int i = 0; i < Count; ++i) {
        // Six bits for each group, overlapping those of its neighbours: from bit 14 for the first,
        // then from 10, 6 and 2.
        const int start = static_cast<int>(chance >> (14 - 4 * i) & 63);
        heights[static_cast<std::size_t>(i)] =
            (slope(8 * i, forX) * x + slope(8 * i + 4, forY) * y + start) & 63;
    }
    // Groups that don't exist keep height 0, and the first of equal heights wins, so the result is
    // always below Count.
    return static_cast<std::size_t>(std::max_element(heights.begin(), heights.end()) - heights.begin());
}

/// The colors of all groups, which fill what is left of the block. None when they don't fit in.
std::optional<Groups> ReadGroups(const BlockBits& bits, const Grid& grid, int& sharesEnd) {
    Groups groups;
    groups.Count = static_cast<int>(bits.At(11, 2)) + 1;
    if (groups.Count == 4 && grid.Layers == 2) return std::nullopt;
    std::array<unsigned, 4> kinds{};
    // A single group has its kind in bits 13 to 16. Several need a shape and a wider field for the
    // kinds, so their colors begin at 29.
    int begin = 17;
    if (groups.Count == 1) {
        kinds[0] = bits.At(13, 4);
    } else {
        begin = 29;
        groups.Shape = bits.At(13, 10);
        const unsigned lowest = bits.At(23, 2);
        kinds.fill(bits.At(25, 4));
        if (lowest > 0) {  // of different kinds, some bits of which lie before the shares
            // Each group needs one bit for its size and two for its kind, and four of these stand
            // at bit 25. That leaves 2, 5 or 8 bits for two, three or four groups, right below the
            // shares.
            const int more = 3 * groups.Count - 4;
            sharesEnd -= more;
            const unsigned all = bits.At(25, 4) | bits.At(sharesEnd, more) << 4;
            for (int i = 0; i < groups.Count; ++i) {
                const unsigned size = lowest - 1 + (all >> i & 1);
                // For two groups with lowest 1, the four bits 0110 give sizes 0 and 1 and a 1 for
                // the first group, which is kind 1. If the bits below the shares hold 2, the
                // second is 4 + 2 = 6.
                kinds[static_cast<std::size_t>(i)] = size * 4 + (all >> (groups.Count + 2 * i) & 3);
            }
        }
    }
    if (grid.Layers == 2) sharesEnd -= 2;  // which part of the color has the second layer

    const auto sizeOf = [](unsigned kind) { return static_cast<int>(kind / 4 + 1) * 2; };
    int count = 0;
    for (int i = 0; i < groups.Count; ++i) count += sizeOf(kinds[static_cast<std::size_t>(i)]);
    // Also what keeps ReadNumbers<18> within its array.
    if (count > 18) return std::nullopt;
    constexpr std::array<Range, 17> ranges{{{8},
        {6, 3},
        {5, 5},
        {7},
        {5, 3},
        {4, 5},
        {6},
        {4, 3},
        {3, 5},
        {5},
        {3, 3},
        {2, 5},
        {4},
        {2, 3},
        {1, 5},
        {3},
        {1, 3}}};
    // The range isn't written in the block but follows from the room, so the list must go from
    // fine to coarse. Twelve numbers in 67 bits get {3, 5} with 64 bits, because {4, 3} would need
    // 68.
    const auto range = std::find_if(ranges.begin(), ranges.end(), [&](const Range& fine) {
        return fine.BitsFor(count) <= sharesEnd - begin;
    });
    if (range == ranges.end()) return std::nullopt;

    const auto numbers = ReadNumbers<18>(bits, begin, *range, count);
    std::size_t next = 0;
    for (int i = 0; i < groups.Count; ++i) {
        const unsigned kind = kinds[static_cast<std::size_t>(i)];
        std::array<int, 8> parts{};
        for (int part = 0; part < sizeOf(kind); ++part) {
            parts[static_cast<std::size_t>(part)] = ColorPart(numbers[next++], *range);
        }
        const auto ends = ReadEnds(kind, parts);
        if (!ends) return std::nullopt;
        groups.Colors[static_cast<std::size_t>(i)] = *ends;
    }
    return groups;
}

/// Where a pixel lies on the grid, between which shares.
class GridPlace {
public:
    GridPlace(const Grid& grid, int x, int y, int blockWidth, int blockHeight)
        : _grid(grid), _x(Place(x, blockWidth, grid.Width)), _y(Place(y, blockHeight, grid.Height)) {}

    int Share(const std::array<int, 64>& shares, int layer) const {
        // The four weights add up to 16, whatever both is rounded to.
        const int right = _x & 15, below = _y & 15, both = (right * below + 8) >> 4;
        const auto at = [&](int column, int row) {
            const int index = ((_y / 16 + row) * _grid.Width + _x / 16 + column) * _grid.Layers + layer;
            // The last row has no row below it. Its weight is 0 there, but the index would still
            // run past the shares.
            return index < _grid.Count() ? shares[static_cast<std::size_t>(index)] : 0;
        };
        return (at(0, 0) * (16 - right - below + both) + at(1, 0) * (right - both) +
                   at(0, 1) * (below - both) + at(1, 1) * both + 8) >>
               4;
    }

private:
    /// In sixteenths of a step.
    static int Place(int at, int pixels, int steps) {
        // For 8 pixels and 5 steps the scale is 1028 / 7 = 146, and pixel 3 gives (146 * 3 * 4 +
        // 32) >> 6 = 27: column 1 and 11 sixteenths. There must be at least two pixels, or this
        // divides by zero.
        return ((1024 + pixels / 2) / (pixels - 1) * at * (steps - 1) + 32) >> 6;
    }
    // A reference, so the grid must outlive the place.
    const Grid& _grid;
    const int _x, _y;
};

/// One color for the whole block and, if it wishes, for those around it.
bool ReadPlain(const BlockBits& bits, std::span<Pixel> pixels) {
    const bool isBright = bits.At(9, 1);
    if (isBright || bits.At(10, 2) != 3) return false;
    const unsigned left = bits.At(12, 13), right = bits.At(25, 13), top = bits.At(38, 13),
                   bottom = bits.At(51, 13);
    // All ones mean that the color holds for this block alone. Otherwise the four numbers are
    // bounds, and each pair must rise.
    const bool isAlone = (left & right & top & bottom) == 0x1FFF;
    if (!isAlone && (left >= right || top >= bottom)) return false;
    // Parts have 16 bits, of which the upper eight are kept.
    const auto part = [&](int at) { return static_cast<int>(bits.At(at, 16) >> 8); };
    std::fill(pixels.begin(), pixels.end(), Pixel{part(64), part(80), part(96), part(112)});
    return true;
}

}  // namespace

// pixels needs room for width * height, row by row. When the result is false, they are left as
// they were.
bool UnpackAstc(const BlockBits& bits, int width, int height, std::span<Pixel> pixels) {
    if (bits.At(0, 9) == 0x1FC) return ReadPlain(bits, pixels);
    const auto grid = ReadGrid(bits, width, height);
    if (!grid) return false;
    int sharesEnd = 128 - grid->Bits();
    const auto groups = ReadGroups(bits, *grid, sharesEnd);
    if (!groups) return false;
    // Read after ReadGroups, which has moved sharesEnd down to this field. 4 matches none of the
    // parts 0 to 3, so without a second layer all use the same share.
    const unsigned partAlone = grid->Layers == 2 ? bits.At(sharesEnd, 2) : 4;

    // Shares are written from the block's end, backwards.
    const auto numbers = ReadNumbers<64>(bits.Reversed(), 0, grid->Shares, grid->Count());
    std::array<int, 64> shares{};
    for (std::size_t i = 0; i < shares.size(); ++i) {
        if (static_cast<int>(i) < grid->Count()) shares[i] = Share(numbers[i], grid->Shares);
    }
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const GridPlace place(*grid, x, y, width, height);
            const int share = place.Share(shares, 0);
            const int shareAlone = grid->Layers == 2 ? place.Share(shares, 1) : share;
            const auto& [from, to] = groups->Colors[groups->Of(x, y, width * height < 31)];
            const auto mix = [&](int a, int b, unsigned part) {
                const int towards = part == partAlone ? shareAlone : share;
                // Times 257 turns 8 bits into 16, so 255 becomes 65535. The shift takes off 6 bits
                // for the share and 8 for the widening: halfway from 0 to 255 is (65535 * 32 + 32)
                // >> 14 = 128.
                return (a * 257 * (64 - towards) + b * 257 * towards + 32) >> 14;
            };
            pixels[static_cast<std::size_t>(y * width + x)] = {
                mix(from.R, to.R, 0), mix(from.G, to.G, 1), mix(from.B, to.B, 2), mix(from.A, to.A, 3)};
        }
    }
    return true;
}

}  // namespace core
