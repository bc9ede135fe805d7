#pragma once

#include "engine/draw/Batch.h"

namespace engine {

class RenderTexture;

/// The draw calls that cover a whole target with one picture. Without a material, it is drawn like a sprite.
DrawList Covering(
    Vec2 pixels, std::shared_ptr<const Texture> picture, std::shared_ptr<const Material> material = nullptr);

/// Draws a finished list of draw calls into a texture. `corner` is the pixel of the picture that comes into
/// the texture's lower left corner.
void DrawInto(RenderTexture& target, const DrawList& list, Color clear, Vec2 corner = {});

/// Keeps the picture in a texture up to date. It draws only if the picture has changed.
class Painter {
public:
    /// Draws the picture into the texture if it differs from the last one. Returns whether it does.
    bool Paint(const std::shared_ptr<RenderTexture>& target, DrawList list, Color clear);
    /// Returns the draw calls of an older picture, so that the next `Batch` can use their memory again.
    DrawList TakeOld() { return std::move(_old); }

private:
    std::weak_ptr<RenderTexture> _target;
    DrawList _list, _old;
    Color _clear;
};

/// Draws the game's picture into a box of the window. The rest of the window becomes black.
void DrawIntoWindow(const DrawList& list, Color clear, Vec2 windowPixels, Box box);
void DrawIntoWindow(const Texture& picture, Vec2 windowPixels, Box box);

}  // namespace engine
