#include "core/data/PvrImage.h"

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

}  // namespace

engine::Result<std::shared_ptr<const engine::Texture>> ReadPvr(std::string_view file) {
    ByteReader in(file);
    if (in.UInt32() != Signature) return engine::Fail("no PVR picture");
    in.UInt32();  // flags
    const auto number = in.Number<std::uint64_t>();
    in.Bytes(8);  // color space and channel type
    const std::uint32_t height = in.UInt32(), width = in.UInt32();
    in.Bytes(16);  // depth, surfaces, faces and smaller sizes, which come behind the largest one
    in.Bytes(in.UInt32());
    const auto format = std::find_if(formats.begin(), formats.end(), [number](const PixelFormat& known) {
        return known.Number == number;
    });
    if (format == formats.end()) return engine::Fail(engine::Format("Unsupported PixelFormat! {0}", number));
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
