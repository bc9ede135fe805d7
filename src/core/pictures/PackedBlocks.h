#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace core {

struct Pixel {
    int R = 0, G = 0, B = 0, A = 255;
};

/// The 128 bits of a block, counted from the lowest one of its first byte. Behind them there are only zeros.
class BlockBits {
public:
    explicit BlockBits(std::string_view block);  // 16 bytes
    unsigned At(int from, int count) const;      // up to 32 at once
    BlockBits Reversed() const;

private:
    BlockBits(std::uint64_t low, std::uint64_t high) : _low(low), _high(high) {}
    std::uint64_t _low = 0, _high = 0;
};

// Each of these unpacks one block, row by row. Some patterns of the larger formats mean nothing; they then
// return false.

/// 8 bytes. Holes are possible only in the format that has them.
void UnpackEtc(std::string_view block, bool mayHaveHoles, std::span<Pixel, 16> pixels);
/// 8 bytes, which change nothing but the pixels' alpha.
void UnpackEtcAlpha(std::string_view block, std::span<Pixel, 16> pixels);
bool UnpackBc7(const BlockBits& bits, std::span<Pixel, 16> pixels);
/// Blocks of up to 12 by 12 pixels. Colors brighter than white can't be shown.
bool UnpackAstc(const BlockBits& bits, int width, int height, std::span<Pixel> pixels);

}  // namespace core
