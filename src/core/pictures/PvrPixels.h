#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace core {

/// The formats of packed pictures, by their numbers in a PVR file.
enum class PvrFormat : std::uint64_t {
    PVRTC_2bpp_RGB = 0,
    PVRTC_2bpp_RGBA = 1,
    PVRTC_4bpp_RGB = 2,
    PVRTC_4bpp_RGBA = 3,
    ETC1 = 6,
    DXT1 = 7,
    DXT5 = 11,
    BC4 = 12,
    BC5 = 13,
    BC7 = 15,
    YUY2 = 17,
    ETC2_RGB = 22,
    ETC2_RGBA = 23,
    ETC2_RGB_A1 = 24,
    ASTC_4x4 = 27,
    ASTC_5x5 = 29,
    ASTC_6x6 = 31,
    ASTC_8x8 = 34,
    ASTC_10x10 = 38,
    ASTC_12x12 = 40,
};

/// How many bytes such a picture has; none for another format, or for sides that the format can't have.
std::optional<std::uint64_t> PackedSize(PvrFormat format, std::uint32_t width, std::uint32_t height);

/// Red, green, blue and alpha of each pixel, row by row. There must be as many bytes as `PackedSize` says.
/// A fault when the format has no meaning for some of them.
engine::Result<std::string> UnpackPixels(
    PvrFormat format, std::uint32_t width, std::uint32_t height, std::string_view packed);

}  // namespace core
