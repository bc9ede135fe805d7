#pragma once

#include "engine/draw/Renderer.h"

#include <functional>
#include <memory>

namespace engine {

class RenderTexture;

/// The device's screen as a texture of its pixel size. A window shows it, pictures for people are made of it.
class ScreenPicture {
public:
    /// Draws all that the main camera sees. False when nothing differs from the last time.
    bool Draw();
    /// None before the first drawing.
    const std::shared_ptr<RenderTexture>& Texture() const { return _texture; }

    /// What the device itself shows over every app: its status bar. In drawn pixels from the bottom left.
    std::function<void(Batch& batch, Vec2 pixels)> Overlay;

    // ---- For whoever looks after speed
    std::size_t Draws() const { return _painter.Last().Calls.size(); }
    std::size_t Vertices() const { return _painter.Last().Plain.Vertices.size(); }

private:
    std::shared_ptr<RenderTexture> _texture;
    Painter _painter;
};

ScreenPicture& Screen();

}  // namespace engine
