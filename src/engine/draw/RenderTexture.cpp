#include "engine/draw/RenderTexture.h"

#include "engine/draw/Pixels.h"
#include "engine/draw/Sharpness.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {
// The number of samples per pixel that makes the edges of masks smooth.
constexpr int MaskSamples = 4;
}  // namespace

RenderTexture::RenderTexture(int width, int height, Options options)
    : Texture(width, height, TextureFormat::Rgba8, TextureFilter::Smooth), _samples(options.Samples),
      _isExact(options.IsExact), _isStill(options.IsStill) {}

std::shared_ptr<RenderTexture> RenderTexture::Make(int width, int height, Options options) {
    return std::shared_ptr<RenderTexture>(new RenderTexture(width, height, options));
}

void RenderTexture::Prepare(Surface& surface, int samples, bool withStencil) {
    const bool isNew = !surface.Framebuffer;
    if (isNew) surface.Framebuffer = GlObject(GlKind::Framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, surface.Framebuffer.Id());
    const auto attach = [&](GlObject& buffer, unsigned format, unsigned place) {
        buffer = GlObject(GlKind::Renderbuffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer.Id());
        int most = 0;  // virtual machines often have only one sample per pixel
        glGetIntegerv(GL_MAX_SAMPLES, &most);
        glRenderbufferStorageMultisample(
            GL_RENDERBUFFER, std::min(samples, most), format, StoredWidth(), StoredHeight());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer.Id());
    };
    if (isNew && samples > 1) attach(surface.Color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    if (isNew && samples <= 1) {
        if (!_texture) Create();  // no content is sent, since the texture is cleared next
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture.Id(), 0);
    }
    if (withStencil && !surface.Stencil) {
        attach(surface.Stencil, GL_STENCIL_INDEX8, GL_STENCIL_ATTACHMENT);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        throw std::runtime_error("this texture can't be drawn into");
    }
}

Vec2 RenderTexture::DrawnSize() const {
    return _isExact ? Size() : Sharpness().PixelsOf(Size());
}

void RenderTexture::Begin(Color clear, bool withStencil) {
    Gl();
    if (const Vec2 size = DrawnSize(); size != StoredSize()) {
        Store(static_cast<int>(size.X), static_cast<int>(size.Y));
        _plain = {};
        _sampled = {};
    }
    const int samples = withStencil ? std::max(_samples, MaskSamples) : _samples;
    _isSampledNow = samples > 1;
    Prepare(_plain, 1, false);
    if (_isSampledNow) Prepare(_sampled, samples, withStencil);
    glViewport(0, 0, StoredWidth(), StoredHeight());
    glDisable(GL_SCISSOR_TEST);
    glColorMask(true, true, true, true);
    const float a = Clamp01(clear.A);
    glClearColor(clear.R * a, clear.G * a, clear.B * a, a);
    glClear(GL_COLOR_BUFFER_BIT | (withStencil ? GL_STENCIL_BUFFER_BIT : 0u));
}

void RenderTexture::End() {
    if (_isSampledNow) {
        glDisable(GL_SCISSOR_TEST);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, _sampled.Framebuffer.Id());
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _plain.Framebuffer.Id());
        // Tells OpenGL which parts of the drawing nobody needs later. Phones can then leave them on the
        // graphics chip.
        const auto drop = [](unsigned part) { glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 1, &part); };
        if (_sampled.Stencil) drop(GL_STENCIL_ATTACHMENT);
        glBlitFramebuffer(0,
            0,
            StoredWidth(),
            StoredHeight(),
            0,
            0,
            StoredWidth(),
            StoredHeight(),
            GL_COLOR_BUFFER_BIT,
            GL_NEAREST);
        drop(GL_COLOR_ATTACHMENT0);
        if (_isStill) _sampled = {};
    }
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    MarkChanged();
}

Pixels RenderTexture::Read() const {
    Pixels pixels{StoredWidth(), StoredHeight(), {}};
    pixels.Colors.resize(static_cast<std::size_t>(pixels.Width) * static_cast<std::size_t>(pixels.Height));
    if (!_plain.Framebuffer) return pixels;
    Gl();
    glBindFramebuffer(GL_FRAMEBUFFER, _plain.Framebuffer.Id());
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, pixels.Width, pixels.Height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.Colors.data());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    return pixels;
}

}  // namespace engine
