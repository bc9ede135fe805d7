#pragma once

#include "engine/base/Math.h"

#include <memory>
#include <string>
#include <utility>

struct SDL_Window;
union SDL_Event;

namespace engine {

class DesktopDevice;

/// A window of the desktop that shows the device, smaller if need be. It tells `RawEvents` what the player
/// does, in the device's own pixels. Closing it, or ending the process kindly, quits the device.
class Window {
public:
    /// Throws when there is no display.
    Window(DesktopDevice& device, const std::string& title);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    /// Hands on what happened since the last call. The frame does it in its first step.
    void Pump();

    /// Sleeps until something happens to the window or somebody wakes it; false after so many seconds.
    bool Sleep(double seconds);
    static void Wake();  // for any thread

    Vec2 Pixels() const;
    /// Where the device's picture lies in it, in pixels from the bottom left.
    Box PictureBox() const;

    /// Whether it shows something else than it should: a new picture, or its own size has changed.
    bool NeedsPicture(bool isNew) { return std::exchange(_isStale, false) || isNew; }
    void MakeCurrent();
    void Show();  // what was drawn since the last time

private:
    void Handle(const SDL_Event& event);
    void HandleMouse(const SDL_Event& event);
    void FitToDevice();
    Vec2 ToDevice(float x, float y) const;  // from the window's own points, which count from the top

    DesktopDevice& _device;
    SDL_Window* _window = nullptr;
    void* _context = nullptr;
    bool _isStale = true;
    bool _isMouseDown = false;
    bool _isPinching = false;  // a second finger mirrors the mouse about the place of the press
    Vec2 _pressedAt;
};

/// The window of this run; none when it has no display or needs none.
Window* CurrentWindow();
/// Opens it. Before anything is drawn.
Window& OpenWindow(DesktopDevice& device, const std::string& title);

}  // namespace engine
