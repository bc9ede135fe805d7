#pragma once

#include "engine/draw/Renderer.h"

#include <functional>
#include <memory>

namespace engine {

class RenderTexture;
class Window;

/// The device's screen. A window shows it, pictures for people are made of it.
class ScreenPicture {
public:
    /// Draws all that the main camera sees and shows it. False when nothing differs from the last time.
    bool Draw();
    /// Paints the window before there is anything to draw: who waits for the rest doesn't stare at black.
    void Fill(Color color) const;
    /// What was drawn. None before the first time, and while it goes straight into the window.
    const std::shared_ptr<RenderTexture>& Texture() const { return _texture; }

    /// What the device itself shows over every app: its status bar. In drawn pixels from the bottom left.
    std::function<void(Batch& batch, Vec2 pixels)> Overlay;

    /// Until the picture may change by itself: at once, while it has just changed.
    double RestsFor() const;
    /// Something happened that may change it, maybe not in the very next frame.
    void Unsettle() { _stillFrames = 0; }

    // ---- For whoever looks after speed
    std::size_t Draws() const { return _list.Calls.size(); }
    std::size_t Vertices() const { return _list.Vertices.size(); }

private:
    DrawList Compose(View view);
    bool GoesStraightInto(const Window* window, Vec2 pixels) const;

    std::shared_ptr<RenderTexture> _texture;
    DrawList _list, _old;  // `_old` lends its memory to the next one
    Color _clear;
    Vec2 _pixels;
    int _stillFrames = 0;  // in a row that looked like the one before
};

ScreenPicture& Screen();

}  // namespace engine
