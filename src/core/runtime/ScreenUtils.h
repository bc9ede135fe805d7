#pragma once

#include "engine/base/Math.h"

namespace core {

/// What layouts ask about the screen. Areas are boxes from the bottom left, in pixels.
/// (Pixels per unit of a canvas: engine::CanvasScaler::PixelsPerUnit.)
class ScreenUtils {
public:
    /// Screens of a phone's shape count as tablets from 7.8 inches on.
    static bool IsTablet();
    static bool IsTablet(engine::Vec2 size, float dpi);
    static bool IsLandscape();
    /// Below 360 units wide: a small phone held upright.
    static bool IsNarrow();

    /// What the status bar and the bottom margin leave free. While the screen keeps its size the area never
    /// grows, so that a layout stays where it is when the status bar hides.
    static engine::Box SafeArea();
    /// The same, in units of a rectangle that covers the screen.
    static engine::Box ScaledSafeArea(engine::Vec2 fullScreen);
};

}  // namespace core
