#pragma once

#include "engine/draw/Batch.h"

namespace engine {

class RenderTexture;

/// One picture over so many pixels. Without a material it is drawn as sprites are.
DrawList Covering(
    Vec2 pixels, std::shared_ptr<const Texture> picture, std::shared_ptr<const Material> material = nullptr);

/// Plays draw lists on the graphics card.
void DrawInto(RenderTexture& target, const DrawList& list, Color clear);

/// Draws into one texture again and again, but only when the picture would be another one.
class Painter {
public:
    /// Whether anything was drawn.
    bool Paint(const std::shared_ptr<RenderTexture>& target, DrawList list, Color clear);
    /// For the next list: see `Batch`.
    DrawList TakeOld() { return std::move(_old); }

private:
    std::weak_ptr<RenderTexture> _target;
    DrawList _list, _old;
    Color _clear;
};

/// Into a box of the window's own picture; the rest becomes black.
void DrawIntoWindow(const DrawList& list, Color clear, Vec2 windowPixels, Box box);
void DrawIntoWindow(const Texture& picture, Vec2 windowPixels, Box box);

}  // namespace engine
