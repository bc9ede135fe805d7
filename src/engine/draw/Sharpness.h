#pragma once

#include "engine/base/Math.h"

namespace engine {

/// The number of pixels that are drawn. A window on a desktop may show a phone's screen smaller than it is.
/// Then drawing in that size is sharper, and several times faster, than shrinking the finished picture.
class DrawnSharpness {
public:
    /// The number of drawn pixels for each pixel of the device. 1 without a window and for screenshots.
    float Share();
    float PixelsPerUnit();
    /// Converts a size in the device's pixels to whole drawn pixels.
    Vec2 PixelsOf(Vec2 size);
    bool IsFull() const { return _isFull; }

    /// Reads the window's size again. Called in each frame before it is drawn.
    void Update();
    void SetFull(bool isFull);

private:
    bool _isFull = false;
    float _share = 0;  // drawn pixels for each pixel of the device; 0 until known
};

DrawnSharpness& Sharpness();

}  // namespace engine
