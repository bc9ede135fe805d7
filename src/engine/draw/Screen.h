#pragma once

#include "engine/draw/Renderer.h"

#include <functional>
#include <memory>

namespace engine {

class RenderTexture;
class Window;

/// The picture on the device's screen. A window shows it, and screenshots are made from it.
class ScreenPicture {
public:
    /// Draws and shows all that the main camera sees. Returns false if nothing has changed since the last
    /// time.
    bool Draw();
    /// Fills the window with a color, so that players don't see black until the first picture is ready.
    void Fill(Color color) const;
    /// The last picture. None before the first one, and while drawing goes directly to the window.
    const std::shared_ptr<RenderTexture>& Texture() const { return _texture; }

    /// Draws what the device shows on top of every app: its status bar. Places are drawn pixels from the
    /// bottom left.
    std::function<void(Batch& batch, Vec2 pixels)> Overlay;

    /// The seconds until the picture may change by itself. 0 if it has just changed.
    double RestsFor() const;
    /// Asks for a few more frames, because something may change soon.
    void Unsettle() { _stillFrames = 0; }

    // ---- For measurements
    std::size_t Draws() const { return _list.Calls.size(); }
    std::size_t Vertices() const { return _list.Vertices.size(); }

private:
    DrawList Compose(View view);
    bool GoesStraightInto(const Window* window, Vec2 pixels) const;

    std::shared_ptr<RenderTexture> _texture;
    DrawList _list, _old;  // `_list` draws the last picture; `_old` only lends its memory to the next one
    Color _clear;
    Vec2 _pixels;
    int _stillFrames = 0;  // the number of equal pictures in a row
};

ScreenPicture& Screen();

}  // namespace engine
