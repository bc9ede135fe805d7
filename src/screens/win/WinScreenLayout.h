#pragma once

#include "banners/cards/CardList.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Graphic.h"
#include "engine/input/ScrollView.h"
#include "engine/layout/LayoutSource.h"
#include "engine/layout/Rect.h"
#include "engine/layout/RowColumn.h"
#include "ui/effects/Gradient.h"

namespace screens {

/// How high the solved board stands: on tablets a share of the safe area.
class WinScreenLayoutElementGamePreviewArea final : public engine::Component, public engine::LayoutSource {
public:
    using Needs = engine::With<engine::Rect>;
    void Fields(engine::Visitor& visit);

    engine::LayoutWishes Wishes(engine::Axis axis) override;
    int LayoutPriority() const override { return 1; }

private:
    engine::Ref<engine::Rect> _safeArea;
    engine::Ref<banners::CardList> _cards;  // leave it less room
    float _minHeightPhone = 180;
    float _maxHeightPhone = 210;
    float _minHeightNarrow = 130;  // between two cards and a single button
    float _maxHeightNarrow = 166;
    float _safeAreaHeightRatio = 0.3f;
};

/// What scrolls fills the view at least, and takes no more room than it needs.
class WinScreenContent final : public engine::Component, public engine::LayoutSource {
public:
    void Fields(engine::Visitor& visit) { VISIT(_view); }

    engine::LayoutWishes Wishes(engine::Axis axis) override;

private:
    engine::Ref<engine::Rect> _view;
};

/// The ways on take as much room as two buttons, so that the first one stands where it always does. Of that,
/// a single button gives back what cards would lack.
class WinScreenWays final : public engine::Component, public engine::LayoutSource {
public:
    using Needs = engine::With<engine::Column>;
    void Fields(engine::Visitor& visit) { VISIT(_view, _content, _height); }

    engine::LayoutWishes Wishes(engine::Axis axis) override;
    int LayoutPriority() const override { return 1; }

private:
    engine::Ref<engine::Rect> _view;
    engine::Ref<engine::Column> _content;  // scrolls in the view
    float _height = 108;
};

/// Where cards need more than the screen has: what scrolls away fades at the view's edges, the solved board
/// steps back and its rays go out.
class WinScreenScroll final : public engine::Component {
public:
    using Needs = engine::With<engine::ScrollView>;
    void Fields(engine::Visitor& visit);

    void OnLate(float) override;

private:
    void PutRaysAround(const engine::Rect& board);
    /// From the background's color there, at the view's edge, into nothing.
    void Paint(ui::Gradient& fade, bool isTop) const;

    engine::Ref<engine::CanvasGroup> _rays, _board;
    engine::Ref<ui::Gradient> _background, _topFade, _bottomFade;
    float _fullFadeOffset = 50;
    float _downscaleOffsetMin = 130, _downscaleOffsetMax = 230;
    float _minScale = 0.65f, _minAlpha = 0.25f;
};

/// Keeps the lightest part of the background behind the solved board.
class WinScreenBackgroundController final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect, ui::Gradient>;
    void Fields(engine::Visitor& visit);

    void OnLate(float) override;

private:
    engine::Ref<engine::Rect> _center;
};

}  // namespace screens
