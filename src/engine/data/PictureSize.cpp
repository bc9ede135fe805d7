#include "engine/data/PictureSize.h"

#include <cstdint>

namespace engine {

Result<Vec2> SizeOfPicture(std::string_view file) {
    using namespace std::string_view_literals;
    constexpr auto png = "\x89PNG\r\n\x1a\n\0\0\0\rIHDR"sv;
    const bool isPvr = file.starts_with("PVR\3");
    if (file.size() < 33 || !(isPvr || file.starts_with(png))) return Fail("no PNG picture");
    // Both kinds of files have the two numbers at a fixed place. PNG begins a number with its highest byte,
    // PVR with its lowest.
    const auto number = [&](std::size_t at) {
        std::uint32_t value = 0;
        for (std::size_t i = 0; i < 4; ++i)
            value = value << 8 | static_cast<std::uint8_t>(file[at + (isPvr ? 3 - i : i)]);
        return value;
    };
    const std::uint32_t width = number(isPvr ? 28 : 16), height = number(isPvr ? 24 : 20);
    constexpr std::uint32_t largest = 4096;
    if (width < 1 || height < 1 || width > largest || height > largest)
        return Fail("the picture's size is out of range");
    return Vec2{static_cast<float>(width), static_cast<float>(height)};
}

}  // namespace engine
