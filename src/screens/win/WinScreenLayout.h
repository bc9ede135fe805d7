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

/// Sets the height of the solved board: on tablets a share of the safe area.
class WinScreenLayoutElementGamePreviewArea final : public engine::Component, public engine::LayoutSource {
public:
    using Needs = engine::With<engine::Rect>;
    void Fields(engine::Visitor& visit);

    engine::LayoutWishes Wishes(engine::Axis axis) override;
    int LayoutPriority() const override { return 1; }

private:
    engine::Ref<engine::Rect> _safeArea;
    engine::Ref<banners::CardList> _cards;  // the cards, which leave less room for the board
    float _minHeightPhone = 180;
    float _maxHeightPhone = 210;
    // The least height of the board on a narrow phone: two cards and a single button leave this room.
    float _minHeightNarrow = 130;
    float _maxHeightNarrow = 166;
    float _safeAreaHeightRatio = 0.3f;
};

/// Makes the scrolling content at least as high as the view, and no higher than it needs.
class WinScreenContent final : public engine::Component, public engine::LayoutSource {
public:
    void Fields(engine::Visitor& visit) { VISIT(_view); }

    engine::LayoutWishes Wishes(engine::Axis axis) override;

private:
    engine::Ref<engine::Rect> _view;
};

/// Keeps room for two buttons, so that the first button is always in the same place. If there is only one
/// button and the cards need more room, they get what is free.
class WinScreenWays final : public engine::Component, public engine::LayoutSource {
public:
    using Needs = engine::With<engine::Column>;
    void Fields(engine::Visitor& visit) { VISIT(_view, _content, _height); }

    engine::LayoutWishes Wishes(engine::Axis axis) override;
    int LayoutPriority() const override { return 1; }

private:
    engine::Ref<engine::Rect> _view;
    engine::Ref<engine::Column> _content;  // the content that scrolls in the view
    float _height = 108;
};

/// For cards that need more room than the screen has. While the content scrolls, it fades at the view's
/// edges, the solved board becomes paler and its rays vanish.
class WinScreenScroll final : public engine::Component {
public:
    using Needs = engine::With<engine::ScrollView>;
    void Fields(engine::Visitor& visit);

    void OnLate(float) override;

private:
    void PutRaysAround(const engine::Rect& board);
    /// Colors a strip at the view's edge, in which the scrolled content fades into the background.
    void Paint(ui::Gradient& fade, bool isTop) const;

    engine::Ref<engine::CanvasGroup> _rays, _board;
    engine::Ref<ui::Gradient> _background, _topFade, _bottomFade;
    float _topFadeOffset = 8;    // the title begins so far below the view's edge, which would cut it
    float _raysFadeOffset = 50;  // where the rays have vanished
    float _downscaleOffsetMin = 130, _downscaleOffsetMax = 230;
    float _minScale = 0.65f, _minAlpha = 0.25f;
};

/// Keeps the brightest part of the background behind the solved board.
class WinScreenBackgroundController final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect, ui::Gradient>;
    void Fields(engine::Visitor& visit);

    void OnLate(float) override;

private:
    engine::Ref<engine::Rect> _center;
};

}  // namespace screens
