#include "engine/draw/Screen.h"

#include "engine/base/Services.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RenderTexture.h"

namespace engine {

ScreenPicture& Screen() {
    return Service<ScreenPicture>();
}

bool ScreenPicture::Draw() {
    View view = ScreenView();
    if (!_texture || _texture->Size() != view.Pixels) {
        _texture = RenderTexture::Make(static_cast<int>(view.Pixels.X), static_cast<int>(view.Pixels.Y));
    }
    view.Pixels = _texture->DrawnSize();
    Batch batch(view);
    batch.Add(WalkVisuals());
    if (Overlay) {
        batch.BeginOverlay();
        Overlay(batch, view.Pixels);
    }
    const Camera* camera = Camera::Main();
    Color clear = camera ? camera->ClearColor : Color::Clear();
    clear = (clear * clear.A).WithAlpha(1);
    return _painter.Paint(_texture, batch.Finish(), clear);
}

}  // namespace engine
