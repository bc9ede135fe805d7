#pragma once

#include "engine/base/Math.h"

namespace engine {

/// How finely everything is drawn. A window on a desktop shows a phone's screen smaller than it is, and
/// drawing at that size is both sharper and several times quicker than shrinking a finished picture.
class DrawnSharpness {
public:
    /// Pixels drawn for one of the device's: 1 without a window, and for pictures that people keep.
    float Share();
    float PixelsPerUnit();
    /// Whole ones that are drawn for so many of the device's.
    Vec2 PixelsOf(Vec2 size);
    bool IsFull() const { return _isFull; }

    /// Looks at the window's size anew. Each frame does it before it draws.
    void Update();
    void SetFull(bool isFull);

private:
    bool _isFull = false;
    float _share = 0;  // 0: not known yet
};

DrawnSharpness& Sharpness();

}  // namespace engine
