#include "engine/device/Window.h"

#include "engine/base/Singletons.h"
#include "engine/device/Device.h"
#include "engine/device/RawInput.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine {

namespace {

constexpr int Mouse = 0;
constexpr int FirstFinger = 1;
constexpr int SecondMouse = 1000;  // the id of the second finger while the mouse imitates a pinch

struct OpenedWindow {
    std::unique_ptr<engine::Window> Window;
};

/// Places the window in the middle of the display. It is as large as the device, or smaller if there isn't
/// enough room.
SDL_Rect PlaceFor(const DesktopDevice& device, int display) {
    SDL_Rect room{0, 0, 1280, 900};
    SDL_GetDisplayUsableBounds(display, &room);
    const Vec2 size = device.Size();
    const Vec2 most = Vec2{static_cast<float>(room.w), static_cast<float>(room.h)} * 0.9f;
    const float scale = std::min({1.0f, most.X / size.X, most.Y / size.Y});
    const int width = static_cast<int>(size.X * scale), height = static_cast<int>(size.Y * scale);
    return {room.x + (room.w - width) / 2, room.y + (room.h - height) / 2, width, height};
}

/// On a keyboard without Latin letters, the place of the key counts.
bool IsV(const SDL_Keysym& key) {
    return key.sym < 0x80 ? key.sym == SDLK_v : key.scancode == SDL_SCANCODE_V;
}

[[noreturn]] void FailInSdl(const char* what) {
    throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
}

}  // namespace

Window* CurrentWindow() {
    return Singleton<OpenedWindow>().Window.get();
}

Window& OpenWindow(DesktopDevice& device, const std::string& title) {
    auto& window = Singleton<OpenedWindow>().Window;
    window = std::make_unique<Window>(device, title);
    return *window;
}

Window::Window(DesktopDevice& device, const std::string& title) : _device(device), _fitsTo(device.Size()) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // so that a touch isn't reported as a mouse click, too
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());  // the desktop's volume control shows it
    // Wayland doesn't say that a window was minimized, so X11 comes first. Only drivers that show something
    // are listed: without a display, SDL would choose another.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland,kmsdrm");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) FailInSdl("no display");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    constexpr unsigned flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    const SDL_Rect place = PlaceFor(device, 0);
    _window = SDL_CreateWindow(title.c_str(), place.x, place.y, place.w, place.h, flags);
    if (!_window) FailInSdl("no window");
    _context = SDL_GL_CreateContext(_window);
    if (!_context) FailInSdl("no graphics");
    SDL_GL_SetSwapInterval(1);
    // Movements of a mouse without a pressed button are ignored: phones have no mouse, and each movement
    // would cause a frame.
    SDL_SetEventFilter(
        [](void*, SDL_Event* event) {
            return event->type != SDL_MOUSEMOTION || (event->motion.state & SDL_BUTTON_LMASK) != 0 ? 1 : 0;
        },
        nullptr);
}

Window::~Window() {
    SDL_GL_DeleteContext(_context);
    SDL_DestroyWindow(_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::SetIcon(const std::string& file) {
    SDL_Surface* icon = IMG_Load(file.c_str());
    if (icon) SDL_SetWindowIcon(_window, icon);
    SDL_FreeSurface(icon);
}

void Window::FitToDevice() {
    const SDL_Rect place = PlaceFor(_device, std::max(0, SDL_GetWindowDisplayIndex(_window)));
    int width = 0, height = 0;
    SDL_GetWindowSize(_window, &width, &height);
    // A desktop doesn't resize a maximized window, but SDL would believe that it did. SDL's flag for such a
    // window is of no use, because it gets lost when the window is minimized.
    if (width > place.w && height > place.h) return;
    _fitsTo = _device.Size();
    SDL_SetWindowSize(_window, place.w, place.h);
    // SDL keeps the upper left corner in its place when a window grows, so the window could reach beyond the
    // screen. That is why it is placed anew.
    SDL_SetWindowPosition(_window, place.x, place.y);
}

Vec2 Window::Pixels() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(_window, &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

Box Window::PictureBox() const {
    const Vec2 window = Pixels(), device = _device.Size();
    const float scale = std::min(window.X / device.X, window.Y / device.Y);
    const Vec2 size{std::round(device.X * scale), std::round(device.Y * scale)};
    const Vec2 rest = window - size;
    return {{std::floor(rest.X / 2), std::floor(rest.Y / 2)}, size};
}

Vec2 Window::ToDevice(float x, float y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(_window, &width, &height);
    const Vec2 share{x / static_cast<float>(width), 1 - y / static_cast<float>(height)};
    const Box picture = PictureBox();
    return (share * Pixels() - picture.Min()) / picture.Size() * _device.Size();
}

void Window::MakeCurrent() {
    if (SDL_GL_GetCurrentContext() != _context) SDL_GL_MakeCurrent(_window, _context);
}

void Window::Show() {
    SDL_GL_SwapWindow(_window);
}

void Window::Pump() {
    // Without these calls, SDL would keep the display on all the time.
    if (_device.Sleep == SleepMode::Never && !_device.InBackground()) {
        SDL_DisableScreenSaver();
    } else {
        SDL_EnableScreenSaver();
    }
    SDL_Event event;
    while (!_device.HasQuit() && SDL_PollEvent(&event)) Handle(event);
    if (_fitsTo != _device.Size()) FitToDevice();
    const bool isAway = _device.InBackground() && !_device.HasQuit();
    if (!std::exchange(_isAway, isAway) && isAway) SDL_MinimizeWindow(_window);
}

bool Window::Sleep(double seconds) {
    // SDL doesn't count the time for which the machine sleeps. What was due meanwhile must not come much
    // later.
    constexpr double longest = 60;
    seconds = std::clamp(seconds, 0.0, longest);  // SDL would take a negative time for an endless one
    return SDL_WaitEventTimeout(nullptr, static_cast<int>(std::ceil(seconds * 1000))) != 0;
}

void Window::Wake() {
    SDL_Event event{};
    event.type = SDL_USEREVENT;
    SDL_PushEvent(&event);
}

void Window::Handle(const SDL_Event& event) {
    // Some desktops don't minimize windows. There, a touch brings the game back from the background, and does
    // nothing else.
    const bool isTouch =
        event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_FINGERDOWN || event.type == SDL_MOUSEWHEEL;
    if (isTouch && _device.InBackground()) return _device.SetBackground(false);
    switch (event.type) {
    case SDL_QUIT:
        _device.Quit();
        break;
    case SDL_WINDOWEVENT:
        _isStale = true;
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) _device.SetBackground(true);
        // Wayland doesn't say when a window is restored, but then it also gets the focus.
        if (event.window.event == SDL_WINDOWEVENT_RESTORED ||
            event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED)
            _device.SetBackground(false);
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
    case SDL_MOUSEMOTION:
        HandleMouse(event);
        break;
    case SDL_MOUSEWHEEL: {
        int x = 0, y = 0;
        SDL_GetMouseState(&x, &y);
        RawEvents().Pointer.Raise({Mouse,
            PointerPhase::Wheel,
            ToDevice(static_cast<float>(x), static_cast<float>(y)),
            {event.wheel.preciseX, event.wheel.preciseY}});
        break;
    }
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_FINGERMOTION: {
        int width = 1, height = 1;
        SDL_GetWindowSize(_window, &width, &height);
        const PointerPhase phase = event.type == SDL_FINGERDOWN ? PointerPhase::Down
                                   : event.type == SDL_FINGERUP ? PointerPhase::Up
                                                                : PointerPhase::Move;
        RawEvents().Pointer.Raise({FirstFinger + static_cast<int>(event.tfinger.fingerId % 100),
            phase,
            ToDevice(
                event.tfinger.x * static_cast<float>(width), event.tfinger.y * static_cast<float>(height)),
            {}});
        break;
    }
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        RawEvents().Key.Raise({event.key.keysym.sym, event.type == SDL_KEYDOWN, event.key.repeat != 0});
        _isShortcut = event.type == SDL_KEYDOWN && (event.key.keysym.mod & KMOD_CTRL) != 0;
        if (_isShortcut && IsV(event.key.keysym)) {
            char* copied = SDL_GetClipboardText();
            RawEvents().Text.Raise(copied);
            SDL_free(copied);
        }
        break;
    case SDL_TEXTINPUT:
        if (!std::exchange(_isShortcut, false)) RawEvents().Text.Raise(event.text.text);
        break;
    default:
        break;
    }
}

void Window::HandleMouse(const SDL_Event& event) {
    const bool isMotion = event.type == SDL_MOUSEMOTION;
    if (!isMotion && event.button.button != SDL_BUTTON_LEFT) return;
    if (isMotion && !_isMouseDown) return;
    const auto x = static_cast<float>(isMotion ? event.motion.x : event.button.x);
    const auto y = static_cast<float>(isMotion ? event.motion.y : event.button.y);
    const Vec2 at = ToDevice(x, y);
    PointerPhase phase = PointerPhase::Move;
    if (event.type == SDL_MOUSEBUTTONDOWN) {
        phase = PointerPhase::Down;
        _isMouseDown = true;
        _isPinching = (SDL_GetModState() & KMOD_CTRL) != 0;
    } else if (event.type == SDL_MOUSEBUTTONUP) {
        phase = PointerPhase::Up;
        _isMouseDown = false;
    }
    RawEvents().Pointer.Raise({Mouse, phase, at, {}});
    if (_isPinching) RawEvents().Pointer.Raise({SecondMouse, phase, _device.Size() - at, {}});
}

}  // namespace engine
