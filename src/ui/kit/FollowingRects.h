#pragma once

#include "engine/layout/Rect.h"

#include <optional>

namespace ui {

/// Keeps a rectangle's pivot halfway between two others, one above and one below, while they move or grow.
/// All three have the same parent, or parents of the same height.
class CenterRectTransform final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect>;
    void Fields(engine::Visitor& visit);

    void OnStart() override { Center(); }
    void OnLate(float) override { Center(); }

private:
    void Center();

    engine::Ref<engine::Rect> _topBorder, _bottomBorder;
    std::optional<engine::Vec2> _edges;  // where the free room began and ended at the last time
};

/// Gives another rectangle the same anchors, pivot, place and size as `currentRect`: at the start, and
/// whenever the rectangle on its own node changes its size.
class DailyChallengeRectDuplication final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect>;
    void Fields(engine::Visitor& visit);

    void OnStart() override { Copy(); }
    void OnResized() override { Copy(); }

private:
    void Copy();

    engine::Ref<engine::Rect> _currentRect, _targetRect;
};

}  // namespace ui
