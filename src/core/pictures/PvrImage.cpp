#include "core/pictures/PvrImage.h"

#include "core/pictures/PvrPixels.h"
#include "core/serializer/Bytes.h"
#include "engine/base/Format.h"

#include <algorithm>
#include <array>
#include <optional>
#include <string>

namespace core {

namespace {

constexpr std::uint32_t Signature = 0x03525650;  // "PVR" and a 3

/// What graphics cards may know as it is.
struct CardFormat {
    PvrFormat Number;
    engine::TextureFormat Format;
};
constexpr std::array cardFormats{
    CardFormat{PvrFormat::ETC1, engine::TextureFormat::Etc2},  // which contains it
    CardFormat{PvrFormat::ETC2_RGB, engine::TextureFormat::Etc2},
    CardFormat{PvrFormat::ETC2_RGB_A1, engine::TextureFormat::Etc2Holes},
    CardFormat{PvrFormat::ETC2_RGBA, engine::TextureFormat::Etc2Alpha},
    CardFormat{PvrFormat::BC7, engine::TextureFormat::Bc7},
    CardFormat{PvrFormat::ASTC_4x4, engine::TextureFormat::Astc4x4},
    CardFormat{PvrFormat::ASTC_5x5, engine::TextureFormat::Astc5x5},
    CardFormat{PvrFormat::ASTC_6x6, engine::TextureFormat::Astc6x6},
    CardFormat{PvrFormat::ASTC_8x8, engine::TextureFormat::Astc8x8},
    CardFormat{PvrFormat::ASTC_10x10, engine::TextureFormat::Astc10x10},
    CardFormat{PvrFormat::ASTC_12x12, engine::TextureFormat::Astc12x12},
};

constexpr std::uint32_t IsPremultiplied = 2;  // flag

bool MayHaveAlpha(PvrFormat format) {
    return format != PvrFormat::ETC1 && format != PvrFormat::ETC2_RGB;
}

void Premultiply(std::string& pixels) {
    for (std::size_t i = 0; i + 3 < pixels.size(); i += 4) {
        const auto alpha = static_cast<std::uint8_t>(pixels[i + 3]);
        for (std::size_t part = i; part < i + 3; ++part) {
            pixels[part] = static_cast<char>(static_cast<std::uint8_t>(pixels[part]) * alpha / 255);
        }
    }
}

bool IsOpaque(std::string_view pixels) {
    for (std::size_t i = 3; i < pixels.size(); i += 4) {
        if (pixels[i] != '\xFF') return false;
    }
    return true;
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
    const auto format = static_cast<PvrFormat>(number);
    if (!PackedSize(format, 16, 16))
        return engine::Fail(engine::Format("Unsupported PixelFormat! {0}", number));
    constexpr std::uint32_t largestSide = 4096;
    const bool isInRange = width > 0 && height > 0 && width <= largestSide && height <= largestSide;
    const auto size = isInRange ? PackedSize(format, width, height) : std::nullopt;
    if (!size) return engine::Fail("the picture's size is out of range");
    const std::string_view packed = in.Bytes(*size);
    if (in.Failed()) return engine::Fail("the picture is cut short");

    const auto known = std::find_if(cardFormats.begin(), cardFormats.end(), [format](const CardFormat& each) {
        return each.Number == format;
    });
    const bool isOnCard = known != cardFormats.end() && engine::Texture::IsKnown(known->Format);
    const int columns = static_cast<int>(width), rows = static_cast<int>(height);
    const bool isPremultiplied = (flags & IsPremultiplied) || !MayHaveAlpha(format);
    if (isOnCard && isPremultiplied) return engine::Texture::FromRaw(known->Format, columns, rows, packed);

    // The card would show colors too bright that aren't premultiplied. Most such pictures turn out opaque.
    return engine::Texture::FromWorker(columns,
        rows,
        [=,
            card = isOnCard ? std::optional(known->Format) : std::nullopt,
            packed = std::string(packed)]() mutable -> engine::Result<engine::TextureContent> {
            auto pixels = UnpackPixels(format, width, height, packed);
            if (!pixels) return engine::Fail(pixels.Fault());
            if (card && IsOpaque(*pixels)) return engine::TextureContent{*card, std::move(packed)};
            if (!isPremultiplied) Premultiply(*pixels);
            return engine::TextureContent{engine::TextureFormat::Rgba8, std::move(*pixels)};
        });
}

}  // namespace core
