#pragma once

#include "engine/base/Math.h"

namespace core {

/// Facts about the screen for layouts. Areas are boxes from the bottom left, in pixels. For the pixels of a
/// unit, see `engine::CanvasScaler::PixelsPerUnit`.
class ScreenUtils {
public:
    /// Whether the device is a tablet. From 7.8 inches on, those with the shape of a phone count, too.
    static bool IsTablet();
    static bool IsTablet(engine::Vec2 size, float dpi);
    static bool IsLandscape();
    /// Whether the screen is less than 360 units wide, as on a small upright phone.
    static bool IsNarrow();

    /// The area between the status bar and the bottom margin. It never grows while the screen has the same
    /// size. So layouts stay in place when the status bar is hidden.
    static engine::Box SafeArea();
    /// The safe area in the units of a rectangle that covers the whole screen. `fullScreen` is the size of
    /// this rectangle.
    static engine::Box ScaledSafeArea(engine::Vec2 fullScreen);
};

}  // namespace core
