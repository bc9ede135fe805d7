#include "engine/draw/Sharpness.h"

#include "engine/base/Singletons.h"
#include "engine/device/Device.h"
#include "engine/device/Window.h"

#include <algorithm>
#include <cmath>

namespace engine {

DrawnSharpness& Sharpness() {
    return Singleton<DrawnSharpness>();
}

float DrawnSharpness::Share() {
    if (_share == 0) Update();
    return _share;
}

float DrawnSharpness::PixelsPerUnit() {
    return Device().Scale() * Share();
}

Vec2 DrawnSharpness::PixelsOf(Vec2 size) {
    const float share = Share();
    return {std::max(1.0f, std::round(size.X * share)), std::max(1.0f, std::round(size.Y * share))};
}

void DrawnSharpness::Update() {
    const Window* window = _isFull ? nullptr : CurrentWindow();
    const float share = window ? window->PictureBox().Height / Device().Size().Y : 1;
    _share = std::clamp(share, 0.05f, 1.0f);
}

void DrawnSharpness::SetFull(bool isFull) {
    _isFull = isFull;
    Update();
}

}  // namespace engine
