#include "engine/draw/Texture.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/run/Tasks.h"

#include <GLES3/gl3.h>

#include <cstring>
#include <stdexcept>

namespace engine {

namespace {

constexpr int LargestTexture = 4096;

struct FormatInfo {
    unsigned Internal;
    unsigned Layout;  // 0: compressed
    int BlockSide;    // in pixels
    int BytesPerBlock;
    const char* Extension;
};
FormatInfo InfoOf(TextureFormat format) {
    // Formats beyond those that every card knows.
    constexpr unsigned bc7 = 0x8E8C, astc4x4 = 0x93B0, astc5x5 = 0x93B2, astc6x6 = 0x93B4, astc8x8 = 0x93B7,
                       astc10x10 = 0x93BB, astc12x12 = 0x93BD;
    constexpr const char* bptc = "GL_EXT_texture_compression_bptc";
    constexpr const char* astc = "GL_KHR_texture_compression_astc_ldr";
    switch (format) {
    case TextureFormat::Rgba8:
        return {GL_RGBA8, GL_RGBA, 1, 4, nullptr};
    case TextureFormat::R8:
        return {GL_R8, GL_RED, 1, 1, nullptr};
    case TextureFormat::Etc2:
        return {GL_COMPRESSED_RGB8_ETC2, 0, 4, 8, nullptr};
    case TextureFormat::Etc2Holes:
        return {GL_COMPRESSED_RGB8_PUNCHTHROUGH_ALPHA1_ETC2, 0, 4, 8, nullptr};
    case TextureFormat::Etc2Alpha:
        return {GL_COMPRESSED_RGBA8_ETC2_EAC, 0, 4, 16, nullptr};
    case TextureFormat::Bc7:
        return {bc7, 0, 4, 16, bptc};
    case TextureFormat::Astc4x4:
        return {astc4x4, 0, 4, 16, astc};
    case TextureFormat::Astc5x5:
        return {astc5x5, 0, 5, 16, astc};
    case TextureFormat::Astc6x6:
        return {astc6x6, 0, 6, 16, astc};
    case TextureFormat::Astc8x8:
        return {astc8x8, 0, 8, 16, astc};
    case TextureFormat::Astc10x10:
        return {astc10x10, 0, 10, 16, astc};
    case TextureFormat::Astc12x12:
        return {astc12x12, 0, 12, 16, astc};
    }
    throw std::logic_error("no such texture format");
}

std::size_t BytesOf(const FormatInfo& info, int width, int height) {
    const int columns = (width + info.BlockSide - 1) / info.BlockSide;
    const int rows = (height + info.BlockSide - 1) / info.BlockSide;
    return static_cast<std::size_t>(columns) * static_cast<std::size_t>(rows) *
           static_cast<std::size_t>(info.BytesPerBlock);
}

bool HasExtension(const char* name) {
    Gl();
    int count = 0;
    glGetIntegerv(GL_NUM_EXTENSIONS, &count);
    for (int i = 0; i < count; ++i) {
        const auto* found =
            reinterpret_cast<const char*>(glGetStringi(GL_EXTENSIONS, static_cast<unsigned>(i)));
        if (std::strcmp(found, name) == 0) return true;
    }
    return false;
}

}  // namespace

Texture::Texture(int width, int height, TextureFormat format, TextureFilter filter)
    : _width(width), _height(height), _stored(Size()), _format(format), _filter(filter) {
    if (width < 1 || height < 1 || width > LargestTexture || height > LargestTexture) {
        throw std::invalid_argument(Format("a texture can't be {0} by {1} pixels", width, height));
    }
}

std::shared_ptr<Texture> Texture::Make(int width, int height, TextureFormat format, TextureFilter filter) {
    return std::shared_ptr<Texture>(new Texture(width, height, format, filter));
}

bool Texture::IsKnown(TextureFormat format) {
    const char* extension = InfoOf(format).Extension;
    return !extension || HasExtension(extension);
}

Result<std::shared_ptr<const Texture>> Texture::FromRaw(
    TextureFormat format, int width, int height, std::string_view bytes) {
    const FormatInfo info = InfoOf(format);
    if (width < 1 || height < 1 || width > LargestTexture || height > LargestTexture) {
        return Fail("the picture's size is out of range");
    }
    if (bytes.size() != BytesOf(info, width, height)) return Fail("the picture's bytes don't fit its size");
    if (!IsKnown(format)) return Fail("this device lacks the picture's format");
    auto texture = Make(width, height, format);
    texture->Write(0, 0, width, height, bytes.data());
    return std::shared_ptr<const Texture>(std::move(texture));
}

std::shared_ptr<const Texture> Texture::FromWorker(
    int width, int height, std::function<Result<TextureContent>()> make) {
    auto texture = Make(width, height, TextureFormat::Rgba8);
    texture->Store(1, 1);  // a clear pixel stands in for all
    Tasks().Run(std::move(make)).Then(*texture, [&texture = *texture](Result<TextureContent> content) {
        if (content) return texture.Fill(std::move(*content));
        Log().Warning(Format("a picture of {0} by {1} pixels stays empty: {2}",
            texture._width,
            texture._height,
            content.Fault()));
    });
    return texture;
}

void Texture::Fill(TextureContent content) {
    if (content.Bytes.size() != BytesOf(InfoOf(content.Format), _width, _height))
        throw std::logic_error("the picture's bytes don't fit its size");
    _format = content.Format;
    Store(_width, _height);
    _waiting.push_back({0, 0, _width, _height, std::move(content.Bytes)});
    MarkChanged();
}

void Texture::Write(int x, int y, int width, int height, const void* pixels) {
    const std::size_t size = BytesOf(InfoOf(_format), width, height);
    _waiting.push_back({x, y, width, height, std::string(static_cast<const char*>(pixels), size)});
    MarkChanged();
}

void Texture::Store(int width, int height) {
    _stored = {static_cast<float>(width), static_cast<float>(height)};
    _texture = GlObject();
    _waiting.clear();
}

void Texture::Create() const {
    const FormatInfo info = InfoOf(_format);
    const bool hasMipmaps = _filter == TextureFilter::Mipmapped;
    _texture = GlObject(GlKind::Texture);
    glBindTexture(GL_TEXTURE_2D, _texture.Id());
    int levels = 1;
    while (hasMipmaps && (std::max(StoredWidth(), StoredHeight()) >> levels) > 0) ++levels;
    glTexStorage2D(GL_TEXTURE_2D, levels, info.Internal, StoredWidth(), StoredHeight());
    const int near = _filter == TextureFilter::Pixels ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, near);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasMipmaps ? GL_LINEAR_MIPMAP_LINEAR : near);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    if (info.Layout && _waiting.empty()) {
        const std::string nothing(BytesOf(info, StoredWidth(), StoredHeight()), '\0');
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexSubImage2D(GL_TEXTURE_2D,
            0,
            0,
            0,
            StoredWidth(),
            StoredHeight(),
            info.Layout,
            GL_UNSIGNED_BYTE,
            nothing.data());
    }
}

unsigned Texture::Id() const {
    if (!_texture) Create();
    if (_waiting.empty()) return _texture.Id();
    const FormatInfo info = InfoOf(_format);
    glBindTexture(GL_TEXTURE_2D, _texture.Id());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    for (const Patch& patch : _waiting) {
        if (info.Layout) {
            glTexSubImage2D(GL_TEXTURE_2D,
                0,
                patch.X,
                patch.Y,
                patch.Width,
                patch.Height,
                info.Layout,
                GL_UNSIGNED_BYTE,
                patch.Pixels.data());
        } else {
            glCompressedTexSubImage2D(GL_TEXTURE_2D,
                0,
                patch.X,
                patch.Y,
                patch.Width,
                patch.Height,
                info.Internal,
                static_cast<int>(patch.Pixels.size()),
                patch.Pixels.data());
        }
    }
    _waiting.clear();
    if (_filter == TextureFilter::Mipmapped) glGenerateMipmap(GL_TEXTURE_2D);
    return _texture.Id();
}

}  // namespace engine
