#pragma once

#include "engine/layout/LayoutSource.h"
#include "engine/layout/Rect.h"
#include "ui/effects/Gradient.h"

namespace screens {

/// How high the solved board stands: on tablets a share of the safe area.
class WinScreenLayoutElementGamePreviewArea final : public engine::Component, public engine::LayoutSource {
public:
    using Needs = engine::With<engine::Rect>;
    static void Fields(WinScreenLayoutElementGamePreviewArea& self, engine::Visitor& visit);

    engine::LayoutWishes Wishes(engine::Axis axis) override;
    int LayoutPriority() const override { return 1; }

private:
    engine::Ref<engine::Rect> _safeArea;
    float _minHeightPhone = 180;
    float _maxHeightPhone = 210;
    float _safeAreaHeightRatio = 0.3f;
};

/// Keeps the lightest part of the background behind the solved board.
class WinScreenBackgroundController final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect, ui::Gradient>;
    static void Fields(WinScreenBackgroundController& self, engine::Visitor& visit);

    void OnLate(float) override;

private:
    engine::Ref<engine::Rect> _center;
};

}  // namespace screens
