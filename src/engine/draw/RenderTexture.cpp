#include "engine/draw/RenderTexture.h"

#include "engine/draw/Pixels.h"
#include "engine/draw/Sharpness.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <stdexcept>

namespace engine {

RenderTexture::RenderTexture(int width, int height, Options options)
    : Texture(width, height, options.Format, TextureFilter::Smooth), _isExact(options.IsExact) {}

std::shared_ptr<RenderTexture> RenderTexture::Make(int width, int height, Options options) {
    return std::shared_ptr<RenderTexture>(new RenderTexture(width, height, options));
}

Vec2 RenderTexture::DrawnSize() const {
    return _isExact ? Size() : Sharpness().PixelsOf(Size());
}

void RenderTexture::Begin(Color clear) {
    Gl();
    if (const Vec2 size = DrawnSize(); size != StoredSize()) {
        Store(static_cast<int>(size.X), static_cast<int>(size.Y));
        _framebuffer = {};
    }
    if (!_framebuffer) {
        if (!_texture) Create();  // no content is sent, since the texture is cleared next
        _framebuffer = GlObject(GlKind::Framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer.Id());
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture.Id(), 0);
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
            throw std::runtime_error("this texture can't be drawn into");
        }
    }
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer.Id());
    glDisable(GL_SCISSOR_TEST);
    const float a = Clamp01(clear.A);
    glClearColor(clear.R * a, clear.G * a, clear.B * a, a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void RenderTexture::End() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    MarkChanged();
}

Pixels RenderTexture::Read() const {
    Pixels pixels{StoredWidth(), StoredHeight(), {}};
    pixels.Colors.resize(static_cast<std::size_t>(pixels.Width) * static_cast<std::size_t>(pixels.Height));
    if (!_framebuffer) return pixels;
    Gl();
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer.Id());
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, pixels.Width, pixels.Height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.Colors.data());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    return pixels;
}

}  // namespace engine
