#pragma once

#include "engine/layout/Rect.h"
#include "ui/kit/DeviceSpecific.h"
#include "ui/windows/SafeAreaBase.h"

namespace ui {

/// Shrinks its rectangle to the height that the device leaves free, and knows the insets: the heights that
/// aren't free. The component follows the device, for example when it is turned or hides the status bar.
class SafeAreaContent final : public SafeAreaBase {
public:
    using Needs = engine::With<engine::Rect>;
    void Fields(engine::Visitor& visit);

    /// The heights at the lower and upper edge that the device doesn't leave free, in units.
    float BottomSafeAreaSize() const { return _bottom; }
    float TopSafeAreaSize() const { return _top; }

    void Apply() override;
    void OnRotate(QuellScreenOrientation) override { Apply(); }
    void OnStart() override;
    void OnLate(float) override;

private:
    bool _manualApply = false;  // the window calls `Apply` itself
    bool _ignoreTop = false, _ignoreBottom = false;
    // The least distance from the lower edge, so that buttons don't touch it.
    DeviceSpecificValue<float> _leastBottom;
    float _bottom = 0, _top = 0;
    engine::Box _lastArea;
    engine::Vec2 _lastSize;
};

/// Gives rectangles at the four edges the sizes of the device's insets, for bars and backgrounds.
class SafeAreaBorders final : public SafeAreaBase {
public:
    void Fields(engine::Visitor& visit);

    engine::Rect* Bottom() const { return _bottom.Get(); }
    engine::Rect* Top() const { return _top.Get(); }

    void Apply() override;
    void OnRotate(QuellScreenOrientation) override {}
    void OnStart() override;
    void OnLate(float) override;

private:
    engine::Ref<engine::Rect> _fullScreen;  // the rectangle in which the insets are measured
    engine::Ref<engine::Rect> _top, _bottom, _left, _right;
    bool _autoApply = true;
    engine::Box _lastArea;
    engine::Vec2 _lastSize;
};

}  // namespace ui
