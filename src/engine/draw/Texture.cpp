#include "engine/draw/Texture.h"

#include "engine/base/Format.h"

#include <GLES3/gl3.h>

#include <stdexcept>

namespace engine {

const TextureFormat TextureFormat::Rgba8{GL_RGBA8, GL_RGBA, 1, 4};
const TextureFormat TextureFormat::R8{GL_R8, GL_RED, 1, 1};

std::size_t TextureFormat::BytesFor(int width, int height) const {
    const int columns = (width + BlockSide - 1) / BlockSide;
    const int rows = (height + BlockSide - 1) / BlockSide;
    return static_cast<std::size_t>(columns) * static_cast<std::size_t>(rows) *
           static_cast<std::size_t>(BytesPerBlock);
}

Texture::Texture(int width, int height, TextureFormat format, TextureFilter filter)
    : _width(width), _height(height), _stored(Size()), _format(format), _filter(filter) {
    if (width < 1 || height < 1 || width > LargestSide || height > LargestSide) {
        throw std::invalid_argument(Format("a texture can't be {0} by {1} pixels", width, height));
    }
}

std::shared_ptr<Texture> Texture::Make(int width, int height, TextureFormat format, TextureFilter filter) {
    return std::shared_ptr<Texture>(new Texture(width, height, format, filter));
}

void Texture::Write(int x, int y, int width, int height, const void* pixels) {
    const std::size_t size = _format.BytesFor(width, height);
    _waiting.push_back({x, y, width, height, std::string(static_cast<const char*>(pixels), size)});
    MarkChanged();
}

void Texture::Store(int width, int height) {
    _stored = {static_cast<float>(width), static_cast<float>(height)};
    _texture = GlObject();
    _waiting.clear();
}

void Texture::Create() const {
    _texture = GlObject(GlKind::Texture);
    glBindTexture(GL_TEXTURE_2D, _texture.Id());
    glTexStorage2D(GL_TEXTURE_2D, 1, _format.Internal, StoredWidth(), StoredHeight());
    const int near = _filter == TextureFilter::Pixels ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, near);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, near);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

/// Fills the texture with zeros, because new memory on the graphics card may hold anything.
void Texture::SendNothing() const {
    if (!_format.Layout) return;
    const std::string nothing(_format.BytesFor(StoredWidth(), StoredHeight()), '\0');
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D,
        0,
        0,
        0,
        StoredWidth(),
        StoredHeight(),
        _format.Layout,
        GL_UNSIGNED_BYTE,
        nothing.data());
}

unsigned Texture::Id() const {
    if (!_texture) {
        Create();
        const std::size_t whole = _format.BytesFor(StoredWidth(), StoredHeight());
        if (_waiting.empty() || _waiting.front().Pixels.size() < whole) SendNothing();
    }
    if (_waiting.empty()) return _texture.Id();
    glBindTexture(GL_TEXTURE_2D, _texture.Id());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    for (const Patch& patch : _waiting) {
        if (_format.Layout) {
            glTexSubImage2D(GL_TEXTURE_2D,
                0,
                patch.X,
                patch.Y,
                patch.Width,
                patch.Height,
                _format.Layout,
                GL_UNSIGNED_BYTE,
                patch.Pixels.data());
        } else {
            glCompressedTexSubImage2D(GL_TEXTURE_2D,
                0,
                patch.X,
                patch.Y,
                patch.Width,
                patch.Height,
                _format.Internal,
                static_cast<int>(patch.Pixels.size()),
                patch.Pixels.data());
        }
    }
    _waiting.clear();
    return _texture.Id();
}

}  // namespace engine
