#include "ui/effects/RawImageUtils.h"

#include "engine/draw/RenderTexture.h"
#include "engine/run/Routine.h"

#include <utility>

namespace ui {

void RawImageUtils::Fields(engine::Visitor& visit) {
    VISIT(_rawImage, _targetCamera, _targetCameraRoot, _textureScaleFactor);
}

/// Prepares a texture of the image's size. Returns false if the image is too small for one.
bool RawImageUtils::Initialize() {
    constexpr int smallest = 4;  // pixels
    const engine::Vec2 size = engine::RectOf(_rawImage->GetNode()).Size() * _textureScaleFactor;
    const int width = static_cast<int>(size.X), height = static_cast<int>(size.Y);
    if (width < smallest || height < smallest) return false;
    auto& target = _targetCamera->Target;
    if (!target || target->Width() != width || target->Height() != height) {
        target = engine::RenderTexture::Make(width, height);
        _rawImage->SetTexture(target);
    }
    _targetCamera->ClearColor.A = 0;
    return true;
}

void RawImageUtils::StartRender() {
    if (!Initialize()) return;
    _rawImage->GetNode().SetActive(true);
    _targetCameraRoot->SetActive(true);
    _targetCamera->RenderNow();
}

void RawImageUtils::StopRender() {
    if (_rawImage) _rawImage->GetNode().SetActive(false);
    if (_targetCameraRoot) _targetCameraRoot->SetActive(false);
}

void RawImageUtils::RenderOneFrame() {
    StartRender();
    StopRender();
}

void RawImageUtils::RenderForSeconds(float seconds, bool isRealtime) {
    StartRender();
    engine::StopAll(*this);
    engine::Run(*this, [this, seconds, isRealtime]() -> engine::Routine {
        engine::Wait wait = isRealtime ? engine::RealSeconds(seconds) : engine::Seconds(seconds);
        co_await std::move(wait);
        StopRender();
    });
}

}  // namespace ui
