#include "screens/win/WinScreenLayout.h"

#include "core/runtime/ScreenUtils.h"

#include <algorithm>

namespace screens {

void WinScreenLayoutElementGamePreviewArea::Fields(engine::Visitor& visit) {
    VISIT(_safeArea,
        _cards,
        _minHeightPhone,
        _maxHeightPhone,
        _minHeightNarrow,
        _maxHeightNarrow,
        _safeAreaHeightRatio);
}

engine::LayoutWishes WinScreenLayoutElementGamePreviewArea::Wishes(engine::Axis axis) {
    if (axis == engine::Axis::Horizontal) return {};
    if (!core::ScreenUtils::IsTablet()) {
        // The board is 1.78 times as large before it lands on its card, and must fit the screen then, too.
        if (core::ScreenUtils::IsNarrow()) return {.Min = _minHeightNarrow, .Preferred = _maxHeightNarrow};
        return {.Min = _minHeightPhone,
            .Preferred = engine::Lerp(_maxHeightPhone, _minHeightPhone, _cards->Room())};
    }
    const float height = _safeArea->Height() * _safeAreaHeightRatio;
    return {.Min = height, .Preferred = height};
}

engine::LayoutWishes WinScreenContent::Wishes(engine::Axis axis) {
    if (axis == engine::Axis::Horizontal) return {};
    return {.Min = _view->Height()};
}

engine::LayoutWishes WinScreenWays::Wishes(engine::Axis axis) {
    if (axis == engine::Axis::Horizontal) return {};
    const float all = _view->Height() + Get<engine::Rect>()->Height();
    const float left = all - _content->Wishes(axis).Min,
                buttons = Get<engine::Column>()->Wishes(axis).Preferred;
    const float height = std::max(buttons, std::min(left, _height));
    return {.Min = height, .Preferred = height};
}

void WinScreenScroll::Fields(engine::Visitor& visit) {
    VISIT(_rays,
        _board,
        _background,
        _topFade,
        _bottomFade,
        _topFadeOffset,
        _raysFadeOffset,
        _downscaleOffsetMin,
        _downscaleOffsetMax,
        _minScale,
        _minAlpha);
}

void WinScreenScroll::OnLate(float) {
    engine::ScrollView& scroll = *Get<engine::ScrollView>();
    const float hidden = std::max(0.0f, scroll.Content->Height() - Get<engine::Rect>()->Height());
    scroll.Elastic = hidden > 1;  // if everything fits, a finger can't pull it from its place
    const float above = (1 - scroll.Position().Y) * hidden, below = hidden - above;
    const auto share = [](float value, float from, float to) {
        return engine::Clamp01((value - from) / (to - from));
    };
    const auto fade = [](ui::Gradient& edge, float alpha) {
        auto& graphic = *edge.Get<engine::Graphic>();
        if (graphic.Color.A != alpha) graphic.SetColor(graphic.Color.WithAlpha(alpha));
    };
    Paint(*_topFade, true);
    Paint(*_bottomFade, false);
    fade(*_topFade, share(above, 0, _topFadeOffset));
    fade(*_bottomFade, below > 1 ? 1 : 0);
    _rays->Alpha = 1 - share(above, 0, _raysFadeOffset);
    PutRaysAround(engine::RectOf(_board->GetNode()));

    const float away = share(above, _downscaleOffsetMin, _downscaleOffsetMax);
    const float scale = engine::Lerp(1.0f, _minScale, away);
    _board->GetNode().Scale = {scale, scale};
    _board->Alpha = engine::Lerp(1.0f, _minAlpha, away);
}

void WinScreenScroll::Paint(ui::Gradient& fade, bool isTop) const {
    const engine::Box edge = engine::RectOf(fade.GetNode()).Box(),
                      all = engine::RectOf(_background->GetNode()).Box();
    const engine::Vec2 at = fade.GetNode().ToWorld({0, isTop ? edge.Max().Y : edge.Min().Y});
    const float height = (_background->GetNode().ToLocal(at).Y - all.Min().Y) / all.Height;
    const engine::Color color = _background->ColorAt(height), clear = color.WithAlpha(0);
    if (fade.Stops.at(isTop ? 1 : 0).Color == color) return;
    if (isTop) {
        fade.SetColors(color, clear);
    } else {
        fade.SetColors(clear, color);
    }
}

void WinScreenScroll::PutRaysAround(const engine::Rect& board) {
    engine::Rect& rays = engine::RectOf(_rays->GetNode());
    rays.SetSize(board.Size());
    rays.GetNode().SetWorldPosition(board.GetNode().ToWorld(board.Box().Center()));
}

void WinScreenBackgroundController::Fields(engine::Visitor& visit) {
    VISIT(_center);
}

void WinScreenBackgroundController::OnLate(float) {
    const engine::Box box = Get<engine::Rect>()->Box();
    const float middle = GetNode().ToLocal(_center->GetNode().ToWorld(_center->Box().Center())).Y;
    auto& gradient = *Get<ui::Gradient>();
    float& position = gradient.Stops.at(1).Position;
    const float wanted = box.Height > 0 ? engine::Clamp01((middle - box.Y) / box.Height) : 0;
    if (position == wanted) return;
    position = wanted;
    gradient.SetDirty();
}

}  // namespace screens
