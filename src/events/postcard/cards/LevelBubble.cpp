#include "events/postcard/cards/LevelBubble.h"

#include "engine/tween/Targets.h"

#include <algorithm>

namespace events::postcard {

void LevelBubble::Fields(engine::Visitor& visit) {
    VISIT(_bubble, _tip, _picture, _press);
}

void LevelBubble::OnCreate() {
    _bubble->GetNode().SetActive(_isShown);
    _press->OnClick.Add(*this, [this] { Clicked.Raise(); });
}

void LevelBubble::Show(const gameplay::LevelData& level, const engine::Rect& cell, float scale) {
    constexpr float growth = 0.2f, startScale = 0.6f, fromEdge = 12;
    engine::Kill(_growth);
    _picture->Show(level);

    // The bubble is above the cell, or below it if there isn't enough space. Near the screen's edge, only its
    // tip is over the cell.
    engine::Node& node = GetNode();
    const auto corners = cell.WorldCorners();
    const auto between = [&](const engine::Vec2& a, const engine::Vec2& b) {
        return node.ToLocal({(a.X + b.X) / 2, (a.Y + b.Y) / 2});
    };
    const engine::Vec2 top = between(corners[1], corners[2]), bottom = between(corners[0], corners[3]);
    const engine::Rect& screen = engine::RectOf(node);
    const float width = _bubble->Width() * scale, halfScreen = screen.Width() / 2;
    const bool isAbove = top.Y + _bubble->Height() * scale + fromEdge < screen.Height() / 2;
    const float most = halfScreen - fromEdge - width / 2;
    const float middle = std::clamp(top.X, -most, most);
    _bubble->Pivot = {0.5f + (top.X - middle) / width, isAbove ? 0.0f : 1.0f};
    _bubble->Pos = {top.X, isAbove ? top.Y : bottom.Y};
    engine::Rect& tip = engine::RectOf(*_tip);
    tip.Anchors = {_bubble->Pivot, _bubble->Pivot};

    _isShown = true;
    engine::Node& bubble = _bubble->GetNode();
    bubble.SetActive(true);
    bubble.Scale = {scale * startScale, scale * startScale};
    _growth = engine::Scale(bubble, scale, growth).Ease(engine::Ease::OutBack).Unscaled();
}

void LevelBubble::Hide() {
    if (!_isShown) return;
    constexpr float shrinking = 0.12f;
    _isShown = false;
    engine::Kill(_growth);
    engine::Node& bubble = _bubble->GetNode();
    _growth =
        engine::Scale(bubble, 0, shrinking).Unscaled().OnComplete([&bubble] { bubble.SetActive(false); });
}

}  // namespace events::postcard
