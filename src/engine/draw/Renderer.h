#pragma once

#include "engine/draw/Batch.h"

namespace engine {

class RenderTexture;

/// A list that draws one picture over all pixels. Without a material, it is drawn like a sprite.
DrawList Covering(
    Vec2 pixels, std::shared_ptr<const Texture> picture, std::shared_ptr<const Material> material = nullptr);

/// Draws a list into a texture.
void DrawInto(RenderTexture& target, const DrawList& list, Color clear);

/// Draws into the same texture again and again, but only if the picture has changed.
class Painter {
public:
    /// Draws the list if it has changed. Returns whether it did.
    bool Paint(const std::shared_ptr<RenderTexture>& target, DrawList list, Color clear);
    /// Hands over an old list. The constructor of the next `Batch` uses its memory again.
    DrawList TakeOld() { return std::move(_old); }

private:
    std::weak_ptr<RenderTexture> _target;
    DrawList _list, _old;
    Color _clear;
};

/// Draws into a box of the window. All around it becomes black.
void DrawIntoWindow(const DrawList& list, Color clear, Vec2 windowPixels, Box box);
void DrawIntoWindow(const Texture& picture, Vec2 windowPixels, Box box);

}  // namespace engine
