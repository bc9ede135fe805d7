#pragma once

#include "engine/base/Math.h"

namespace core {

/// Facts about the screen for layouts. Areas are boxes from the bottom left, in pixels. A unit has
/// `engine::Device().Scale()` pixels.
class ScreenUtils {
public:
    /// Whether the device is a tablet. From 7.8 inches on, those with the shape of a phone count, too.
    static bool IsTablet();
    static bool IsTablet(engine::Vec2 size, float dpi);
    static bool IsLandscape();
    /// Whether the screen is narrower than that of a usual phone, as on a small upright one.
    static bool IsNarrow() { return Width() < UsualWidth; }
    static constexpr float UsualWidth = 360;
    static float Width();  // in units

    /// The area between the status bar and the bottom margin. It never grows while the screen has the same
    /// size. So layouts stay in place when the status bar is hidden.
    static engine::Box SafeArea();
    /// The same, but the device is asked again even during a pause.
    static engine::Box SafeAreaForce();
    /// During a pause the margins stay as they are, for example while a window moves.
    static bool PauseSafeAreaUpdate();
    static void SetPauseSafeAreaUpdate(bool isPaused);
    /// Replaces the device's bottom margin by one of so many units, and ends a pause. From then on the safe
    /// area may grow, too.
    static void SetAndroidBottomSafeArea(int units);
    /// The safe area in the units of a rectangle that covers the whole screen. `fullScreen` is the size of
    /// this rectangle.
    static engine::Box ScaledSafeArea(engine::Vec2 fullScreen);
};

}  // namespace core
