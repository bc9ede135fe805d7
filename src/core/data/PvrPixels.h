#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace core {

/// The formats of packed pictures that are unpacked for every graphics card, by their numbers in a PVR file.
enum class PvrFormat : std::uint64_t {
    PVRTC_2bpp_RGB = 0,
    PVRTC_2bpp_RGBA = 1,
    PVRTC_4bpp_RGB = 2,
    PVRTC_4bpp_RGBA = 3,
    DXT1 = 7,
    DXT5 = 11,
    BC4 = 12,
    BC5 = 13,
    YUY2 = 17,
};

/// How many bytes such a picture has; none for another format, or for sides that the format can't have.
std::optional<std::uint64_t> PackedSize(PvrFormat format, std::uint32_t width, std::uint32_t height);

/// Red, green, blue and alpha of each pixel, row by row. There must be as many bytes as `PackedSize` says.
std::string UnpackPixels(
    PvrFormat format, std::uint32_t width, std::uint32_t height, std::string_view packed);

}  // namespace core
