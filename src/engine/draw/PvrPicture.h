#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class RenderTexture;

/// Formats of packed pixels, with their numbers in PVR files.
enum class PvrFormat : std::uint32_t {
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

/// Reads a PVR file, version 3, whose first row is the lowest one. The graphics card unpacks it once. If the
/// card doesn't support the format, the picture stays transparent and the log says so. Only the largest size
/// in the file is used. All lengths are checked, because files from the network may hold anything.
Result<std::shared_ptr<const RenderTexture>> ReadPvr(std::string_view file, const std::string& name);

}  // namespace engine
