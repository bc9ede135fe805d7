#include "core/pictures/PackedBlocks.h"

#include <cstring>

namespace core {

BlockBits::BlockBits(std::string_view block) {
    std::memcpy(&_low, block.data(), 8);
    std::memcpy(&_high, block.data() + 8, 8);
}

unsigned BlockBits::At(int from, int count) const {
    std::uint64_t bits = 0;
    if (from < 64) {
        bits = _low >> from;
        if (from > 0) bits |= _high << (64 - from);
    } else if (from < 128) {
        bits = _high >> (from - 64);
    }
    return static_cast<unsigned>(bits & ((std::uint64_t{1} << count) - 1));
}

BlockBits BlockBits::Reversed() const {
    const auto reverse = [](std::uint64_t bits) {
        std::uint64_t reversed = 0;
        for (int i = 0; i < 64; ++i) reversed |= (bits >> i & 1) << (63 - i);
        return reversed;
    };
    return {reverse(_high), reverse(_low)};
}

}  // namespace core
