#pragma once

#include "engine/draw/Texture.h"

namespace engine {

/// A texture that cameras draw into. Depth and stencil come by themselves when something needs them.
class RenderTexture final : public Texture {
public:
    struct Options {
        TextureFilter Filter = TextureFilter::Smooth;
        int Samples = 1;  // for a pixel: 4 make the edges of meshes smooth
    };
    static std::shared_ptr<RenderTexture> Make(int width, int height, Options options);
    static std::shared_ptr<RenderTexture> Make(int width, int height) {
        return Make(width, height, Options{});
    }

    /// Between these two, OpenGL draws into it.
    void Begin(Color clear, bool withStencil);
    void End();

    /// Premultiplied RGBA, bottom row first.
    std::vector<std::uint8_t> ReadPixels() const;

private:
    RenderTexture(int width, int height, Options options);
    struct Surface {
        GlObject Framebuffer, Color, Stencil;
    };
    void Prepare(Surface& surface, int samples, bool withStencil);

    const int _samples;
    Surface _plain;
    Surface _sampled;
    bool _isSampledNow = false;
};

}  // namespace engine
