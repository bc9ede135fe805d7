#pragma once

#include "engine/layout/Rect.h"
#include "ui/kit/DeviceSpecific.h"
#include "ui/windows/SafeAreaBase.h"

#include <optional>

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
    void OnRotate(QuellScreenOrientation) override { ApplyForce(); }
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

    engine::Rect* Top() const { return _top.Get(); }
    engine::Rect* Bottom() const { return _bottom.Get(); }
    engine::Rect* Left() const { return _left.Get(); }
    engine::Rect* Right() const { return _right.Get(); }
    /// Replaces the rectangle in which the insets are measured. The edges follow before the next picture.
    void SetFullScreen(engine::Rect& rect) { _fullScreen = rect; }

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

/// Keeps its node's pivot at a share of the parent's height, measured from the lower edge of the safe area:
///   <PercentOfParentHeight percent="25" safeArea="borders"/>
class PercentOfParentHeight final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect>;
    void Fields(engine::Visitor& visit);

    float Percent() const { return _percent; }
    void SetPercent(float percent) { Set(_percent, percent); }
    /// Whether the share is another one while the screen is wider than high.
    bool ChangeOnLandscape() const { return _changeOnLandscape; }
    void SetChangeOnLandscape(bool isChanged) { Set(_changeOnLandscape, isChanged); }
    float PercentOnLandscape() const { return _percentOnLandscape; }
    void SetPercentOnLandscape(float percent) { Set(_percentOnLandscape, percent); }

    void OnStart() override;
    void OnLate(float) override { Calculate(); }

private:
    template <class T>
    void Set(T& field, T value) {
        field = value;
        Calculate();
    }
    void Calculate();

    float _percent = 0, _percentOnLandscape = 0;
    bool _changeOnLandscape = false;
    engine::Ref<SafeAreaBorders> _safeArea;  // none: measured from the parent's lower edge
    std::optional<float> _place;             // the last calculated `Pos.Y`
};

}  // namespace ui
