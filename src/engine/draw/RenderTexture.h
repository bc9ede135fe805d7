#pragma once

#include "engine/draw/Texture.h"

namespace engine {

struct Pixels;

/// A texture that cameras draw into. Like the screen it holds fewer pixels than asked for while a window
/// shows the device smaller than it is. A stencil comes by itself when masks need one.
class RenderTexture final : public Texture {
public:
    struct Options {
        int Samples = 1;       // for a pixel: 4 make the edges of meshes smooth
        bool IsExact = false;  // always holds the pixels asked for
        bool IsStill = false;  // drawn once and then shown: what only drawing needs is freed after it
    };
    static std::shared_ptr<RenderTexture> Make(int width, int height, Options options);
    static std::shared_ptr<RenderTexture> Make(int width, int height) {
        return Make(width, height, Options{});
    }

    /// The pixels that the next drawing will have.
    Vec2 DrawnSize() const;
    /// Between these two, OpenGL draws into it.
    void Begin(Color clear, bool withStencil);
    void End();

    /// What was last drawn.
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
