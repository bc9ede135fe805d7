#include "core/pictures/PvrPixels.h"

#include "core/pictures/PackedBlocks.h"
#include "core/serializer/Bytes.h"

#include <algorithm>
#include <array>
#include <bit>
#include <span>
#include <vector>

namespace core {

namespace {

std::uint8_t ToByte(int value) {
    return static_cast<std::uint8_t>(std::clamp(value, 0, 255));
}

/// Collects a picture pixel by pixel; what blocks have beyond its edges is left out.
class Canvas {
public:
    Canvas(std::uint32_t width, std::uint32_t height)
        : Width(width), Height(height), _bytes(std::size_t{width} * height * 4, '\0') {}

    void Set(std::uint32_t x, std::uint32_t y, const Pixel& pixel) {
        if (x >= Width || y >= Height) return;
        const std::array<std::uint8_t, 4> parts{
            ToByte(pixel.R), ToByte(pixel.G), ToByte(pixel.B), ToByte(pixel.A)};
        std::copy(parts.begin(), parts.end(), _bytes.begin() + (std::ptrdiff_t{y} * Width + x) * 4);
    }
    std::string Take() { return std::move(_bytes); }

    const std::uint32_t Width, Height;

private:
    std::string _bytes;
};

// ---- Blocks of 4 by 4 pixels between two end values ----------------------------------------------------

using Block = std::span<Pixel, 16>;

int Widen(unsigned value, int bits) {
    return static_cast<int>((value * 255 + ((1u << bits) - 1) / 2) / ((1u << bits) - 1));
}

Pixel FromRgb565(unsigned color) {
    return {Widen(color >> 11, 5), Widen(color >> 5 & 63, 6), Widen(color & 31, 5)};
}

Pixel Mix(const Pixel& a, const Pixel& b, int shareOfB, int of) {
    const auto mix = [&](int from, int to) { return (from * (of - shareOfB) + to * shareOfB) / of; };
    return {mix(a.R, b.R), mix(a.G, b.G), mix(a.B, b.B)};
}

void ReadColors(ByteReader& in, Block block, bool mayHaveHoles) {
    const unsigned first = in.UInt16(), second = in.UInt16();
    std::uint32_t choices = in.UInt32();
    const Pixel a = FromRgb565(first), b = FromRgb565(second);
    const bool hasHoles = mayHaveHoles && first <= second;
    const std::array<Pixel, 4> colors = hasHoles ? std::array{a, b, Mix(a, b, 1, 2), Pixel{0, 0, 0, 0}}
                                                 : std::array{a, b, Mix(a, b, 1, 3), Mix(a, b, 2, 3)};
    for (Pixel& pixel : block) {
        pixel = colors[choices & 3];
        choices >>= 2;
    }
}

/// One value for each pixel, such as its alpha.
void ReadValues(ByteReader& in, Block block, int Pixel::*part) {
    const int first = in.UInt8(), last = in.UInt8();
    std::uint64_t choices = 0;
    for (int i = 0; i < 6; ++i) choices |= std::uint64_t{in.UInt8()} << (8 * i);
    const int steps = first > last ? 7 : 5;
    for (Pixel& pixel : block) {
        const int choice = static_cast<int>(choices & 7);
        choices >>= 3;
        if (choice < 2) {
            pixel.*part = choice == 0 ? first : last;
        } else if (choice > steps) {
            pixel.*part = choice == 6 ? 0 : 255;
        } else {
            pixel.*part = (first * (steps + 1 - choice) + last * (choice - 1)) / steps;
        }
    }
}

void ReadColorsAndAlpha(ByteReader& in, Block block) {
    std::array<Pixel, 16> alpha;
    ReadValues(in, alpha, &Pixel::A);
    ReadColors(in, block, false);
    for (std::size_t i = 0; i < block.size(); ++i) block[i].A = alpha[i].A;
}

// ---- All formats made of blocks ------------------------------------------------------------------------

/// How many pixels and bytes a block has. None for other formats.
struct BlockSize {
    std::uint32_t Side = 0, Bytes = 0;
};
BlockSize BlockSizeOf(PvrFormat format) {
    switch (format) {
    case PvrFormat::ETC1:
    case PvrFormat::ETC2_RGB:
    case PvrFormat::ETC2_RGB_A1:
    case PvrFormat::DXT1:
    case PvrFormat::BC4:
        return {4, 8};
    case PvrFormat::ETC2_RGBA:
    case PvrFormat::DXT5:
    case PvrFormat::BC5:
    case PvrFormat::BC7:
    case PvrFormat::ASTC_4x4:
        return {4, 16};
    case PvrFormat::ASTC_5x5:
        return {5, 16};
    case PvrFormat::ASTC_6x6:
        return {6, 16};
    case PvrFormat::ASTC_8x8:
        return {8, 16};
    case PvrFormat::ASTC_10x10:
        return {10, 16};
    case PvrFormat::ASTC_12x12:
        return {12, 16};
    default:
        return {};
    }
}

bool ReadBlock(PvrFormat format, ByteReader& in, std::span<Pixel, 12 * 12> pixels) {
    const Block block = pixels.first<16>();
    if (format >= PvrFormat::ASTC_4x4) {
        const int side = static_cast<int>(BlockSizeOf(format).Side);
        return UnpackAstc(BlockBits(in.Bytes(16)), side, side, pixels);
    }
    switch (format) {
    case PvrFormat::DXT1:
        ReadColors(in, block, true);
        return true;
    case PvrFormat::DXT5:
        ReadColorsAndAlpha(in, block);
        return true;
    case PvrFormat::BC4:
        ReadValues(in, block, &Pixel::R);
        return true;
    case PvrFormat::BC5:
        ReadValues(in, block, &Pixel::R);
        ReadValues(in, block, &Pixel::G);
        return true;
    case PvrFormat::BC7:
        return UnpackBc7(BlockBits(in.Bytes(16)), block);
    case PvrFormat::ETC2_RGBA: {
        const std::string_view alpha = in.Bytes(8);
        UnpackEtc(in.Bytes(8), false, block);
        UnpackEtcAlpha(alpha, block);
        return true;
    }
    default:
        UnpackEtc(in.Bytes(8), format == PvrFormat::ETC2_RGB_A1, block);
        return true;
    }
}

bool ReadBlocks(PvrFormat format, ByteReader& in, Canvas& canvas) {
    const std::uint32_t side = BlockSizeOf(format).Side;
    std::array<Pixel, 12 * 12> pixels;
    for (std::uint32_t y = 0; y < canvas.Height; y += side) {
        for (std::uint32_t x = 0; x < canvas.Width; x += side) {
            if (!ReadBlock(format, in, pixels)) return false;
            for (std::uint32_t i = 0; i < side * side; ++i) {
                canvas.Set(x + i % side, y + i / side, pixels[i]);
            }
        }
    }
    return true;
}

// ---- Pairs of pixels that share their tint -------------------------------------------------------------

void ReadYuy2(ByteReader& in, Canvas& canvas) {
    for (std::uint32_t y = 0; y < canvas.Height; ++y) {
        for (std::uint32_t x = 0; x < canvas.Width; x += 2) {
            const int first = in.UInt8(), blue = in.UInt8() - 128, second = in.UInt8(),
                      red = in.UInt8() - 128;
            const auto pixel = [&](int light) {
                const int base = 298 * (light - 16) + 128;
                return Pixel{
                    (base + 409 * red) >> 8, (base - 100 * blue - 208 * red) >> 8, (base + 516 * blue) >> 8};
            };
            canvas.Set(x, y, pixel(first));
            canvas.Set(x + 1, y, pixel(second));
        }
    }
}

// ---- Two small pictures, blown up, and how much of each a pixel gets (PVRTC) ---------------------------

struct Word {
    std::uint32_t Shares = 0, Colors = 0;
};

/// Colors of 5 bits and an alpha of 4.
Pixel LowColor(std::uint32_t bits) {
    const auto part = [bits](
                          int at, int count) { return static_cast<int>(bits >> at & ((1u << count) - 1)); };
    const int blue4 = part(1, 4), blue3 = part(1, 3);
    if (bits & 0x8000) return {part(10, 5), part(5, 5), blue4 << 1 | blue4 >> 3, 15};
    const int red = part(8, 4), green = part(4, 4);
    return {red << 1 | red >> 3, green << 1 | green >> 3, blue3 << 2 | blue3 >> 1, part(12, 3) << 1};
}
Pixel HighColor(std::uint32_t bits) {
    const auto part = [bits](
                          int at, int count) { return static_cast<int>(bits >> at & ((1u << count) - 1)); };
    if (bits & 0x80000000) return {part(26, 5), part(21, 5), part(16, 5), 15};
    const int red = part(24, 4), green = part(20, 4), blue = part(16, 4);
    return {red << 1 | red >> 3, green << 1 | green >> 3, blue << 1 | blue >> 3, part(28, 3) << 1};
}

class Pvrtc {
public:
    Pvrtc(ByteReader& in, Canvas& canvas, int bits)
        : _canvas(canvas), _blockWidth(bits == 2 ? 8 : 4), _columns(canvas.Width / _blockWidth),
          _rows(canvas.Height / 4), _words(std::size_t{_columns} * _rows),
          _shares(std::size_t{canvas.Width} * canvas.Height) {
        for (std::uint32_t i = 0; i < _words.size(); ++i) {
            const auto shares = in.UInt32(), colors = in.UInt32();
            _words[PlaceOf(i)] = {shares, colors};
        }
        for (std::uint32_t row = 0; row < _rows; ++row) {
            for (std::uint32_t column = 0; column < _columns; ++column) ReadShares(column, row);
        }
        if (bits == 2) FillShares();
    }

    void Draw(bool hasAlpha) {
        for (std::uint32_t y = 0; y < _canvas.Height; ++y) {
            for (std::uint32_t x = 0; x < _canvas.Width; ++x) {
                const Pixel low = Blown(x, y, &LowColor), high = Blown(x, y, &HighColor);
                const Share& share = _shares[At(x, y)];
                const auto mix = [&](int from, int to) {
                    return (from * (8 - share.OfHigh) + to * share.OfHigh) / 8;
                };
                const int alpha = share.IsHole ? 0 : mix(low.A, high.A);
                _canvas.Set(x,
                    y,
                    {mix(low.R, high.R), mix(low.G, high.G), mix(low.B, high.B), hasAlpha ? alpha : 255});
            }
        }
    }

private:
    enum class From { Itself, Around, Sides, Ends };  // neighbours that tell a pixel's share
    struct Share {
        int OfHigh = 0;  // eighths
        bool IsHole = false;
        From Source = From::Itself;
    };

    std::size_t At(std::uint32_t x, std::uint32_t y) const { return std::size_t{y} * _canvas.Width + x; }

    /// Words lie along a curve that keeps neighbours together: the bits of row and column take turns.
    std::size_t PlaceOf(std::uint32_t number) const {
        std::uint32_t column = 0, row = 0, at = 0;
        const std::uint32_t shorter = std::min(_columns, _rows);
        for (std::uint32_t bit = 1; bit < shorter; bit <<= 1) {
            if (number >> at++ & 1) row |= bit;
            if (number >> at++ & 1) column |= bit;
        }
        (_columns > _rows ? column : row) |= (number >> at) * shorter;
        return std::size_t{row} * _columns + column;
    }

    void ReadShares(std::uint32_t column, std::uint32_t row) {
        const Word& word = _words[std::size_t{row} * _columns + column];
        const bool isOther = word.Colors & 1;
        std::uint32_t bits = word.Shares;
        constexpr std::array even{0, 3, 5, 8};
        From source = From::Around;
        if (_blockWidth == 8 && isOther) {
            // The first bit asks for neighbours on one axis; the middle pixel then tells which, and has one
            // bit.
            if (bits & 1) {
                source = bits & 1u << 20 ? From::Ends : From::Sides;
                bits = (bits & ~(1u << 20)) | (bits >> 21 & 1) << 20;
            }
            bits = (bits & ~1u) | (bits >> 1 & 1);
        }
        for (std::uint32_t y = 0; y < 4; ++y) {
            for (std::uint32_t x = 0; x < _blockWidth; ++x) {
                Share& share = _shares[At(column * _blockWidth + x, row * 4 + y)];
                if (_blockWidth == 8 && !isOther) {
                    share.OfHigh = bits & 1 ? 8 : 0;
                    bits >>= 1;
                } else if (_blockWidth == 8 && (x ^ y) & 1) {
                    share.Source = source;
                } else {
                    const unsigned choice = bits & 3;
                    const bool isPunched = _blockWidth == 4 && isOther;
                    share.OfHigh = isPunched ? std::array{0, 4, 4, 8}[choice] : even[choice];
                    share.IsHole = isPunched && choice == 2;
                    bits >>= 2;
                }
            }
        }
    }

    /// Every second pixel has no share of its own.
    void FillShares() {
        const auto of = [this](std::uint32_t x, std::uint32_t y) {
            return _shares[At(x % _canvas.Width, y % _canvas.Height)].OfHigh;
        };
        const std::uint32_t right = _canvas.Width - 1,
                            below = _canvas.Height - 1;  // one step back, all round
        for (std::uint32_t y = 0; y < _canvas.Height; ++y) {
            for (std::uint32_t x = 0; x < _canvas.Width; ++x) {
                Share& share = _shares[At(x, y)];
                const int sides = of(x + 1, y) + of(x + right, y), ends = of(x, y + 1) + of(x, y + below);
                if (share.Source == From::Around) share.OfHigh = (sides + ends + 2) / 4;
                if (share.Source == From::Sides) share.OfHigh = (sides + 1) / 2;
                if (share.Source == From::Ends) share.OfHigh = (ends + 1) / 2;
            }
        }
    }

    /// A word's color stands in the middle of its block; the picture goes on at the other edge.
    Pixel Blown(std::uint32_t x, std::uint32_t y, Pixel (*read)(std::uint32_t)) const {
        const std::uint32_t left = x + _canvas.Width - _blockWidth / 2, top = y + _canvas.Height - 2;
        const int toRight = static_cast<int>(left % _blockWidth), toBottom = static_cast<int>(top % 4);
        const int width = static_cast<int>(_blockWidth);
        Pixel sum{0, 0, 0, 0};
        for (const int column : {0, 1}) {
            for (const int row : {0, 1}) {
                const int weight = (column ? toRight : width - toRight) * (row ? toBottom : 4 - toBottom);
                const auto atColumn = (left / _blockWidth + static_cast<std::uint32_t>(column)) % _columns;
                const auto atRow = (top / 4 + static_cast<std::uint32_t>(row)) % _rows;
                const Pixel color = read(_words[std::size_t{atRow} * _columns + atColumn].Colors);
                sum.R += color.R * weight;
                sum.G += color.G * weight;
                sum.B += color.B * weight;
                sum.A += color.A * weight;
            }
        }
        const auto scaled = [width](int value, int most) { return value * 255 / (most * width * 4); };
        return {scaled(sum.R, 31), scaled(sum.G, 31), scaled(sum.B, 31), scaled(sum.A, 15)};
    }

    Canvas& _canvas;
    const std::uint32_t _blockWidth, _columns, _rows;
    std::vector<Word> _words;
    std::vector<Share> _shares;
};

}  // namespace

std::optional<std::uint64_t> PackedSize(PvrFormat format, std::uint32_t width, std::uint32_t height) {
    if (const auto [side, bytes] = BlockSizeOf(format); side > 0) {
        const auto blocks = [side = std::uint64_t{side}](
                                std::uint32_t pixels) { return (pixels + side - 1) / side; };
        return blocks(width) * blocks(height) * bytes;
    }
    switch (format) {
    case PvrFormat::PVRTC_2bpp_RGB:
    case PvrFormat::PVRTC_2bpp_RGBA:
    case PvrFormat::PVRTC_4bpp_RGB:
    case PvrFormat::PVRTC_4bpp_RGBA: {
        const bool isSmall = format <= PvrFormat::PVRTC_2bpp_RGBA;
        const bool fits = std::has_single_bit(width) && std::has_single_bit(height) &&
                          width >= (isSmall ? 16u : 8u) && height >= 8;
        return fits ? std::optional(std::uint64_t{width} * height / (isSmall ? 4 : 2)) : std::nullopt;
    }
    case PvrFormat::YUY2:
        return (std::uint64_t{width} + 1) / 2 * 4 * height;
    default:
        return std::nullopt;
    }
}

engine::Result<std::string> UnpackPixels(
    PvrFormat format, std::uint32_t width, std::uint32_t height, std::string_view packed) {
    ByteReader in(packed);
    Canvas canvas(width, height);
    if (format <= PvrFormat::PVRTC_4bpp_RGBA) {
        const bool isSmall = format <= PvrFormat::PVRTC_2bpp_RGBA;
        const bool hasAlpha = format == PvrFormat::PVRTC_2bpp_RGBA || format == PvrFormat::PVRTC_4bpp_RGBA;
        Pvrtc(in, canvas, isSmall ? 2 : 4).Draw(hasAlpha);
    } else if (format == PvrFormat::YUY2) {
        ReadYuy2(in, canvas);
    } else if (!ReadBlocks(format, in, canvas)) {
        return engine::Fail("the picture holds blocks without a meaning");
    }
    return canvas.Take();
}

}  // namespace core
