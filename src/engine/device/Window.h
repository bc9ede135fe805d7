#pragma once

#include "engine/base/Math.h"

#include <string>
#include <utility>

struct SDL_Window;
union SDL_Event;

namespace engine {

class DesktopDevice;

/// A window on the desktop that shows the device, smaller if needed. It raises `RawEvents` for the player's
/// input, in the device's pixels. The window is minimized while the game is in the background. When the
/// window is closed or the process is asked to end, the device quits.
class Window {
public:
    /// Opens a window. Throws if there is no display.
    Window(DesktopDevice& device, const std::string& title);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    void SetIcon(const std::string& file);  // a picture, for task bars

    /// Raises the events that have happened since the last call. Called in the first step of a frame.
    void Pump();

    /// Sleeps until something happens to the window or `Wake` is called. Returns false if `seconds`, or a
    /// whole minute, have passed without that.
    bool Sleep(double seconds);
    static void Wake();  // for any thread

    Vec2 Pixels() const;
    /// The part of the window that shows the device, in pixels from the bottom left.
    Box PictureBox() const;

    /// Whether the window must be drawn again: for a new picture, or because something has happened to the
    /// window.
    bool NeedsPicture(bool isNew) { return std::exchange(_isStale, false) || isNew; }
    void MakeCurrent();
    void Show();  // shows what was drawn since the last call

private:
    void Handle(const SDL_Event& event);
    void HandleMouse(const SDL_Event& event);
    void FitToDevice();                     // if the window isn't larger already, as a maximized one is
    Vec2 ToDevice(float x, float y) const;  // converts points of the window, which count from the top

    DesktopDevice& _device;
    SDL_Window* _window = nullptr;
    void* _context = nullptr;
    Vec2 _fitsTo;  // the size of the device for which the window was placed
    bool _isStale = true;
    bool _isAway = false;  // the game is in the background
    bool _isMouseDown = false;
    bool _isPinching = false;  // the mouse stands for two fingers, one on each side of the middle
    // The last key was pressed with Ctrl. If it has an Arabic letter, that still comes as text.
    bool _isShortcut = false;
};

/// The game's window. None if the game runs without a display.
Window* CurrentWindow();
/// Opens the window. Must be called before the first drawing.
Window& OpenWindow(DesktopDevice& device, const std::string& title);

}  // namespace engine
