#include "core/data/PvrImage.h"

#include "core/data/PvrPixels.h"
#include "core/serializer/Bytes.h"
#include "engine/base/Format.h"

#include <algorithm>
#include <array>

namespace core {

namespace {

constexpr std::uint32_t Signature = 0x03525650;  // "PVR" and a 3

/// All in blocks of 4 by 4 pixels.
struct PixelFormat {
    std::uint64_t Number;
    engine::TextureFormat Format;
    std::uint64_t BytesPerBlock;
};
constexpr std::array formats{
    PixelFormat{6, engine::TextureFormat::Etc2, 8},  // ETC1, which ETC2 contains
    PixelFormat{22, engine::TextureFormat::Etc2, 8},
    PixelFormat{23, engine::TextureFormat::Etc2Alpha, 16},
    PixelFormat{27, engine::TextureFormat::Astc4x4, 16},
};

constexpr std::uint32_t IsPremultiplied = 2;  // flag

void Premultiply(std::string& pixels) {
    for (std::size_t i = 0; i + 3 < pixels.size(); i += 4) {
        const auto alpha = static_cast<std::uint8_t>(pixels[i + 3]);
        for (std::size_t part = i; part < i + 3; ++part) {
            pixels[part] = static_cast<char>(static_cast<std::uint8_t>(pixels[part]) * alpha / 255);
        }
    }
}

engine::Result<std::shared_ptr<const engine::Texture>> Unpack(
    PvrFormat format, std::uint32_t width, std::uint32_t height, std::uint32_t flags, ByteReader& in) {
    constexpr std::uint32_t largestSide = 4096;
    const bool isTooLarge = width > largestSide || height > largestSide;
    const auto size = isTooLarge ? std::nullopt : PackedSize(format, width, height);
    if (!size || width == 0 || height == 0) return engine::Fail("the picture's size is out of range");
    const std::string_view packed = in.Bytes(*size);
    if (in.Failed()) return engine::Fail("the picture is cut short");
    std::string pixels = UnpackPixels(format, width, height, packed);
    if (!(flags & IsPremultiplied)) Premultiply(pixels);
    return engine::Texture::FromRaw(
        engine::TextureFormat::Rgba8, static_cast<int>(width), static_cast<int>(height), pixels);
}

}  // namespace

engine::Result<std::shared_ptr<const engine::Texture>> ReadPvr(std::string_view file) {
    ByteReader in(file);
    if (in.UInt32() != Signature) return engine::Fail("no PVR picture");
    const std::uint32_t flags = in.UInt32();
    const auto number = in.Number<std::uint64_t>();
    in.Bytes(8);  // color space and channel type
    const std::uint32_t height = in.UInt32(), width = in.UInt32();
    in.Bytes(16);  // depth, surfaces, faces and smaller sizes, which come behind the largest one
    in.Bytes(in.UInt32());
    const auto format = std::find_if(formats.begin(), formats.end(), [number](const PixelFormat& known) {
        return known.Number == number;
    });
    if (format == formats.end()) {
        const auto unpacked = static_cast<PvrFormat>(number);
        if (PackedSize(unpacked, 16, 16)) return Unpack(unpacked, width, height, flags, in);
        return engine::Fail(engine::Format("Unsupported PixelFormat! {0}", number));
    }
    const std::uint64_t columns = (std::uint64_t{width} + 3) / 4, rows = (std::uint64_t{height} + 3) / 4;
    const std::uint64_t blocks = in.Left() / format->BytesPerBlock;
    if (in.Failed() || columns == 0 || rows == 0 || columns > blocks / rows) {
        return engine::Fail("the picture is cut short");
    }
    return engine::Texture::FromRaw(format->Format,
        static_cast<int>(width),
        static_cast<int>(height),
        in.Bytes(columns * rows * format->BytesPerBlock));
}

}  // namespace core
