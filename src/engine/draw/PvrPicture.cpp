#include "engine/draw/PvrPicture.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Renderer.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>
#include <GLES3/gl3.h>

#include <algorithm>
#include <bit>
#include <cstring>

namespace engine {

namespace {

constexpr std::uint32_t PvrSignature = 0x03525650;  // the bytes "PVR" and 3
constexpr std::uint32_t IsPremultiplied = 2;        // a bit of `Flags`

/// The header of a PVR file. Numbers have their lowest byte first, as on every device that runs the game.
struct PvrHeader {
    std::uint32_t Version, Flags, PixelFormat, PixelFormatHigh, ColorSpace, ChannelType, Height, Width, Depth,
        NumSurfaces, NumFaces, MipMapCount, MetaDataSize;
};
static_assert(sizeof(PvrHeader) == 52);

struct PackedFormat {
    PvrFormat Number;
    TextureFormat OnCard;
    // The number of columns in a block of pixels that are packed together. Only for formats that our own
    // shader unpacks: see PvrShader.h.
    int WordWidth = 0;
};
constexpr TextureFormat PackedWords{GL_RGBA8, GL_RGBA, 1, 4};
constexpr PackedFormat Formats[] = {
    {PvrFormat::PVRTC_2bpp_RGB, PackedWords, 8},
    {PvrFormat::PVRTC_2bpp_RGBA, PackedWords, 8},
    {PvrFormat::PVRTC_4bpp_RGB, PackedWords, 4},
    {PvrFormat::PVRTC_4bpp_RGBA, PackedWords, 4},
    {PvrFormat::ETC1, {GL_COMPRESSED_RGB8_ETC2, 0, 4, 8}},  // ETC2 contains ETC1
    {PvrFormat::DXT1, {GL_COMPRESSED_RGBA_S3TC_DXT1_EXT, 0, 4, 8}},
    {PvrFormat::DXT5, {GL_COMPRESSED_RGBA_S3TC_DXT5_EXT, 0, 4, 16}},
    {PvrFormat::BC4, {GL_COMPRESSED_RED_RGTC1_EXT, 0, 4, 8}},
    {PvrFormat::BC5, {GL_COMPRESSED_RED_GREEN_RGTC2_EXT, 0, 4, 16}},
    {PvrFormat::BC7, {GL_COMPRESSED_RGBA_BPTC_UNORM_EXT, 0, 4, 16}},
    {PvrFormat::YUY2, PackedWords, 2},
    {PvrFormat::ETC2_RGB, {GL_COMPRESSED_RGB8_ETC2, 0, 4, 8}},
    {PvrFormat::ETC2_RGBA, {GL_COMPRESSED_RGBA8_ETC2_EAC, 0, 4, 16}},
    {PvrFormat::ETC2_RGB_A1, {GL_COMPRESSED_RGB8_PUNCHTHROUGH_ALPHA1_ETC2, 0, 4, 8}},
    {PvrFormat::ASTC_4x4, {GL_COMPRESSED_RGBA_ASTC_4x4_KHR, 0, 4, 16}},
    {PvrFormat::ASTC_5x5, {GL_COMPRESSED_RGBA_ASTC_5x5_KHR, 0, 5, 16}},
    {PvrFormat::ASTC_6x6, {GL_COMPRESSED_RGBA_ASTC_6x6_KHR, 0, 6, 16}},
    {PvrFormat::ASTC_8x8, {GL_COMPRESSED_RGBA_ASTC_8x8_KHR, 0, 8, 16}},
    {PvrFormat::ASTC_10x10, {GL_COMPRESSED_RGBA_ASTC_10x10_KHR, 0, 10, 16}},
    {PvrFormat::ASTC_12x12, {GL_COMPRESSED_RGBA_ASTC_12x12_KHR, 0, 12, 16}},
};

bool CanHaveSides(const PackedFormat& format, std::uint32_t width, std::uint32_t height) {
    constexpr std::uint32_t largest = Texture::LargestSide;
    if (width < 1 || height < 1 || width > largest || height > largest) return false;
    if (format.WordWidth < 4) return true;
    return std::has_single_bit(width) && std::has_single_bit(height) &&
           width >= 2 * static_cast<std::uint32_t>(format.WordWidth) && height >= 8;
}

}  // namespace

Result<std::shared_ptr<const RenderTexture>> ReadPvr(std::string_view file, const std::string& name) {
    PvrHeader header{};
    if (file.size() >= sizeof(header)) std::memcpy(&header, file.data(), sizeof(header));
    if (header.Version != PvrSignature) return Fail("no PVR picture");
    const auto format = std::ranges::find_if(Formats, [&](const PackedFormat& each) {
        return each.Number == PvrFormat{header.PixelFormat} && header.PixelFormatHigh == 0;
    });
    if (format == std::end(Formats)) {
        const std::uint64_t number = std::uint64_t{header.PixelFormatHigh} << 32 | header.PixelFormat;
        return Fail(Format("Unsupported PixelFormat! {0}", number));
    }
    if (!CanHaveSides(*format, header.Width, header.Height))
        return Fail("the picture's size is out of range");

    const int width = static_cast<int>(header.Width), height = static_cast<int>(header.Height);
    const bool isPvrtc = format->WordWidth >= 4;
    const int columns = isPvrtc             ? width / format->WordWidth * 2  // a word consists of two numbers
                        : format->WordWidth ? (width + 1) / format->WordWidth
                                            : width;
    const int rows = isPvrtc ? height / 4 : height;
    const std::string_view content = file.substr(sizeof(header));
    if (content.size() < format->OnCard.BytesFor(columns, rows) + header.MetaDataSize)
        return Fail("the picture is cut short");

    const auto picture = RenderTexture::Make(width, height, {.IsExact = true});
    const auto packed = Texture::Make(columns, rows, format->OnCard, TextureFilter::Pixels);
    packed->Write(0, 0, columns, rows, content.data() + header.MetaDataSize);
    Gl();
    glGetError();  // forgets older errors of OpenGL, so that the check below sees only new ones
    packed->Id();
    if (glGetError() != GL_NO_ERROR) {
        Log().Once(
            LogKind::Warning, name + " stays empty: this device's graphics card doesn't know its format");
        return std::shared_ptr<const RenderTexture>(picture);
    }
    const auto material = std::make_shared<Material>("pvr");
    const bool isOpaque =
        format->Number == PvrFormat::PVRTC_2bpp_RGB || format->Number == PvrFormat::PVRTC_4bpp_RGB;
    material->Set("kind",
        Color{static_cast<float>(format->WordWidth),
            header.Flags & IsPremultiplied ? 0.0f : 1.0f,
            isOpaque ? 1.0f : 0.0f,
            0});
    DrawInto(*picture, Covering(picture->Size(), packed, material), Color::Clear());
    return std::shared_ptr<const RenderTexture>(picture);
}

}  // namespace engine
