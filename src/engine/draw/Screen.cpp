#include "engine/draw/Screen.h"

#include "engine/base/Clock.h"
#include "engine/base/Singletons.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Sharpness.h"

#include <cmath>
#include <utility>

namespace engine {

namespace {
// The number of equal frames after which the picture on the screen counts as settled. One isn't enough,
// because some changes take effect a frame later.
constexpr int SettledFrames = 2;
}  // namespace

ScreenPicture& Screen() {
    return Singleton<ScreenPicture>();
}

DrawList ScreenPicture::Compose(View view) {
    Batch batch(view, std::move(_old));
    batch.Add(WalkVisuals());
    if (Overlay) {
        batch.BeginOverlay();
        Overlay(batch, view.Pixels);
    }
    return batch.Finish();
}

// Whether the picture is drawn directly into the window, without a texture. Screenshots are read from one.
bool ScreenPicture::GoesStraightInto(const Window* window, Vec2 pixels) const {
    return window && !Sharpness().IsFull() && window->PictureBox().Size() == pixels;
}

bool ScreenPicture::Draw() {
    View view = ScreenView();
    const Vec2 size = view.Pixels;
    view.Pixels = Sharpness().PixelsOf(size);
    const Camera* camera = Camera::Main();
    Color clear = camera ? camera->ClearColor : Color::Clear();
    clear = (clear * clear.A).WithAlpha(1);
    DrawList list = Compose(view);
    bool isNew = _clear != clear || _pixels != view.Pixels || !(_list == list);
    DrawList old = std::exchange(_list, std::move(list));
    old.Clear();
    // The memory of the old draw calls is kept for the next ones only while the picture keeps changing.
    _old = isNew ? std::move(old) : DrawList();
    _clear = clear;
    _pixels = view.Pixels;

    Window* window = CurrentWindow();
    if (GoesStraightInto(window, _pixels)) {
        _texture = nullptr;
        if (window->NeedsPicture(isNew)) {
            DrawIntoWindow(_list, _clear, window->Pixels(), window->PictureBox());
            window->Show();
        }
    } else {
        if (!_texture || _texture->Size() != size) {
            _texture = RenderTexture::Make(static_cast<int>(size.X), static_cast<int>(size.Y));
            isNew = true;
        }
        if (isNew) DrawInto(*_texture, _list, _clear);
        if (window && window->NeedsPicture(isNew)) {
            DrawIntoWindow(*_texture, window->Pixels(), window->PictureBox());
            window->Show();
        }
    }
    _stillFrames = isNew ? 0 : _stillFrames + 1;
    return isNew;
}

void ScreenPicture::Fill(Color color) const {
    Window* window = CurrentWindow();
    if (!window) return;
    DrawIntoWindow(DrawList(), color, window->Pixels(), window->PictureBox());
    window->Show();
}

double ScreenPicture::RestsFor() const {
    if (_stillFrames < SettledFrames) return 0;
    // When nothing else changes, the clock in the status bar still does, at each full minute.
    return 60 - std::fmod(static_cast<double>(Clock().UtcNow().Ticks()) / Duration::PerSecond, 60.0);
}

}  // namespace engine
