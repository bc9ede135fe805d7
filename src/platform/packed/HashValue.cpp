#include "platform/packed/HashValue.h"

#include "engine/base/Utf8.h"

#include <string>

namespace platform {

namespace {

void Mix(std::uint32_t& a, std::uint32_t& b, std::uint32_t& c) {
    a = (a - b - c) ^ (c >> 13);
    b = (b - c - a) ^ (a << 8);
    c = (c - a - b) ^ (b >> 13);
    a = (a - b - c) ^ (c >> 12);
    b = (b - c - a) ^ (a << 16);
    c = (c - a - b) ^ (b >> 5);
    a = (a - b - c) ^ (c >> 3);
    b = (b - c - a) ^ (a << 10);
    c = (c - a - b) ^ (b >> 15);
}

}  // namespace

std::uint32_t HashValue::Hash(std::string_view name) {
    const std::u16string units = engine::ToUtf16(engine::FromUtf8(name));
    std::uint32_t a = 0x9E3779B9, b = a, c = 0;
    std::size_t done = 0;
    // Four UTF-16 units of a name are added to one number. They overlap there, because each unit has 16 bits,
    // but begins only 8 bits after the one before it.
    const auto word = [&](std::size_t first) {
        std::uint32_t sum = 0;
        for (std::size_t i = 0; i < 4 && done + first + i < units.size(); ++i) {
            sum += std::uint32_t{units[done + first + i]} << (8 * i);
        }
        return sum;
    };
    for (; units.size() - done >= 12; done += 12) {
        a += word(0);
        b += word(4);
        c += word(8);
        Mix(a, b, c);
    }
    a += word(0);
    b += word(4);
    c += (word(8) << 8) + static_cast<std::uint32_t>(units.size());  // the lowest byte is used for the length
    Mix(a, b, c);
    return c;
}

}  // namespace platform
