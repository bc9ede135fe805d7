#pragma once

#include "engine/layout/Rect.h"
#include "ui/windows/SafeAreaBase.h"

namespace ui {

/// Shrinks its rectangle to the height that the device leaves free, and tells the insets.
/// It follows the device: a turn, a hidden status bar.
class SafeAreaContent final : public SafeAreaBase {
public:
    using Needs = engine::With<engine::Rect>;
    void Fields(engine::Visitor& visit);

    /// In units.
    float BottomSafeAreaSize() const { return _bottom; }
    float TopSafeAreaSize() const { return _top; }

    void Apply() override;
    void OnRotate(QuellScreenOrientation) override { Apply(); }
    void OnStart() override;
    void OnLate(float) override;

private:
    bool _manualApply = false;  // the window does it
    bool _ignoreTop = false, _ignoreBottom = false;
    float _leastBottom = 0;  // stays free where the device needs less: buttons don't touch the edge
    float _bottom = 0, _top = 0;
    engine::Box _lastArea;
    engine::Vec2 _lastSize;
};

/// Gives border rectangles the sizes of the four insets, for bars and backgrounds to fill.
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
    engine::Ref<engine::Rect> _fullScreen;  // what the insets are measured by
    engine::Ref<engine::Rect> _top, _bottom, _left, _right;
    bool _autoApply = true;
    engine::Box _lastArea;
    engine::Vec2 _lastSize;
};

}  // namespace ui
