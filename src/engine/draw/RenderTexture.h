#pragma once

#include "engine/draw/Texture.h"

namespace engine {

struct Pixels;

/// A texture that cameras draw into. If a window shows the device smaller than it is, this texture has fewer
/// pixels, too, like the screen. It adds a stencil if masks need one.
class RenderTexture final : public Texture {
public:
    struct Options {
        int Samples = 1;       // per pixel; 4 make the edges of meshes smooth
        bool IsExact = false;  // always has the full number of pixels
        bool IsStill = false;  // drawn only once: memory for drawing is freed afterwards
    };
    static std::shared_ptr<RenderTexture> Make(int width, int height, Options options);
    static std::shared_ptr<RenderTexture> Make(int width, int height) {
        return Make(width, height, Options{});
    }

    /// The size in pixels that the next drawing into this texture has.
    Vec2 DrawnSize() const;
    /// Begin and end drawing. In between, OpenGL draws into this texture.
    void Begin(Color clear, bool withStencil);
    void End();

    /// Returns the pixels that were last drawn into this texture.
    Pixels Read() const;

private:
    RenderTexture(int width, int height, Options options);
    struct Surface {
        GlObject Framebuffer, Color, Stencil;
    };
    void Prepare(Surface& surface, int samples, bool withStencil);

    const int _samples;
    const bool _isExact, _isStill;
    Surface _plain;
    Surface _sampled;
    bool _isSampledNow = false;
};

}  // namespace engine
