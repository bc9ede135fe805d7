#pragma once

#include "engine/draw/Texture.h"

namespace engine {

struct Pixels;

/// A texture that cameras draw into. If a window shows the device smaller than it is, this texture has fewer
/// pixels, too, like the screen.
class RenderTexture final : public Texture {
public:
    struct Options {
        TextureFormat Format = TextureFormat::Rgba8;
        bool IsExact = false;  // always has the full number of pixels
    };
    static std::shared_ptr<RenderTexture> Make(int width, int height, Options options);
    static std::shared_ptr<RenderTexture> Make(int width, int height) {
        return Make(width, height, Options{});
    }

    /// The size in pixels that the next drawing into this texture has.
    Vec2 DrawnSize() const;
    /// Begin and end drawing. In between, OpenGL draws into this texture.
    void Begin(Color clear);
    void End();

    /// Returns the pixels that were last drawn into this texture.
    Pixels Read() const;

private:
    RenderTexture(int width, int height, Options options);

    const bool _isExact;
    GlObject _framebuffer;
};

}  // namespace engine
