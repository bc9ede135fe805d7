/*
 * Packs pixels into BC7 or ASTC blocks and puts a PVR header before them. MakePvr cuts the picture
 * into squares, row by row, and hands each square's colors to a block function. Ends picks the two
 * colors to mix and tells each pixel's place between them, and BitWriter lays both out as 16
 * bytes.
 */
#include "tests/engine/draw/PvrMaker.h"

#include <algorithm>
#include <array>

namespace {

using Color = std::array<int, 4>;

// A block may stick out past the right or lower edge. There the last column or row is repeated.
Color ColorAt(const engine::Pixels& picture, int x, int y) {
    const std::uint32_t bits = picture.At(std::min(x, picture.Width - 1), std::min(y, picture.Height - 1));
    const auto part = [bits](int at) { return static_cast<int>(bits >> at & 255); };
    return {part(0), part(8), part(16), part(24)};
}

int Along(const Color& way, const Color& from, const Color& to) {
    int sum = 0;
    for (std::size_t i = 0; i < 4; ++i) sum += way[i] * (to[i] - from[i]);
    return sum;
}

struct Ends {
    Color From{}, To{}, Way{};

    explicit Ends(const std::vector<Color>& colors) {
        // Starts below zero so that a block of a single color, where each distance is 0, still
        // sets both ends.
        int farthest = -1;
        for (const Color& a : colors) {
            for (const Color& b : colors) {
                Color way{};
                for (std::size_t i = 0; i < 4; ++i) way[i] = b[i] - a[i];
                if (const int distance = Along(way, a, b); distance > farthest) {
                    farthest = distance;
                    From = a, To = b, Way = way;
                }
            }
        }
    }
    unsigned PlaceOf(const Color& color, int steps) const {
        // A single color gives a length of 0, which can't divide. Half the length is added to
        // round: with ends 0 and 10 in one part the length is 100, and 4 lies at (40 * 15 + 50) /
        // 100 = 6 of 15.
        const int length = std::max(Along(Way, From, To), 1);
        const int place = (Along(Way, From, color) * steps + length / 2) / length;
        return static_cast<unsigned>(std::clamp(place, 0, steps));
    }
};

/// A block's 16 bytes, filled from the lowest bit up.
class BitWriter {
public:
    void Add(unsigned value, int count) {
        for (int i = 0; i < count; ++i) Set(_at++, value >> i & 1);
    }
    void Set(int at, unsigned bit) {
        char& byte = _bytes[at / 8];
        byte = static_cast<char>(byte | static_cast<int>(bit) << at % 8);
    }
    const std::string& Bytes() const { return _bytes; }

private:
    std::string _bytes = std::string(16, '\0');
    int _at = 0;
};

/// One group of pixels with alpha, each of which has one of 16 places.
std::string Bc7Block(const std::vector<Color>& colors) {
    Ends ends(colors);
    if (ends.PlaceOf(colors[0], 15) > 7) {
        std::swap(ends.From, ends.To);
        for (int& part : ends.Way) part = -part;
    }
    BitWriter out;
    out.Add(1 << 6, 7);
    for (std::size_t part = 0; part < 4; ++part) {
        out.Add(static_cast<unsigned>(ends.From[part] / 2), 7);
        out.Add(static_cast<unsigned>(ends.To[part] / 2), 7);
    }
    // The lowest bit is shared by all four parts of an end. Taking it from alpha keeps alpha
    // exact, while a red of 200 beside an alpha of 255 becomes 201.
    out.Add(static_cast<unsigned>(ends.From[3] & 1), 1);
    out.Add(static_cast<unsigned>(ends.To[3] & 1), 1);
    for (std::size_t i = 0; i < 16; ++i) out.Add(ends.PlaceOf(colors[i], 15), i == 0 ? 3 : 4);
    return out.Bytes();
}

/// One group of pixels with alpha, and a grid of 4 by 4 shares with 4 steps each.
std::string AstcBlock(const std::vector<Color>& colors, int side) {
    Ends ends(colors);
    const auto light = [](const Color& color) { return color[0] + color[1] + color[2]; };
    // A decoder that finds a smaller sum in the second end swaps the two and alters red and green,
    // so the lighter one goes second.
    if (light(ends.From) > light(ends.To)) {
        std::swap(ends.From, ends.To);
        for (int& part : ends.Way) part = -part;
    }
    BitWriter out;
    out.Add(0x42, 13);
    out.Add(12, 4);
    for (std::size_t part = 0; part < 4; ++part) {
        out.Add(static_cast<unsigned>(ends.From[part]), 8);
        out.Add(static_cast<unsigned>(ends.To[part]), 8);
    }
    for (int i = 0; i < 16; ++i) {
        // Spreads the grid from corner to corner: with a side of 6 the columns are 0, 2, 3 and 5.
        const int x = (i % 4 * (side - 1) + 1) / 3, y = (i / 4 * (side - 1) + 1) / 3;
        const unsigned place = ends.PlaceOf(colors[y * side + x], 3);
        // Shares run down from the highest bit, each with its low bit on top. They end at bit 96,
        // clear of the 81 bits written from below.
        out.Set(127 - 2 * i, place & 1);
        out.Set(126 - 2 * i, place >> 1);
    }
    return out.Bytes();
}

}  // namespace

std::string PvrFile(engine::PvrFormat format, int width, int height, const std::string& packed, int flags) {
    const std::array<int, 13> head{
        0x03525650, flags, static_cast<int>(format), 0, 0, 0, height, width, 1, 1, 1, 1, 0};
    return std::string(reinterpret_cast<const char*>(head.data()), sizeof(head)) + packed;
}

std::string MakePvr(const engine::Pixels& picture, engine::PvrFormat format, int blockSide) {
    std::string packed;
    for (int y = 0; y < picture.Height; y += blockSide) {
        for (int x = 0; x < picture.Width; x += blockSide) {
            std::vector<Color> colors;
            for (int i = 0; i < blockSide * blockSide; ++i) {
                colors.push_back(ColorAt(picture, x + i % blockSide, y + i / blockSide));
            }
            // Bc7Block reads just 16 colors, so BC7 needs a blockSide of 4.
            packed += format == engine::PvrFormat::BC7 ? Bc7Block(colors) : AstcBlock(colors, blockSide);
        }
    }
    return PvrFile(format, picture.Width, picture.Height, packed, IsPremultiplied);
}
