#include "ui/kit/FollowingRects.h"

#include <cmath>

namespace ui {

// ---- Between two others

void CenterRectTransform::Fields(engine::Visitor& visit) {
    VISIT(_topBorder, _bottomBorder);
}

void CenterRectTransform::Center() {
    if (!_topBorder || !_bottomBorder) return;
    engine::Rect& own = *Get<engine::Rect>();
    const float height = own.ParentSize().Y;
    const engine::Vec2 edges{_bottomBorder->Anchors.Max.Y * height + _bottomBorder->OffsetMax().Y,
        _topBorder->Anchors.Min.Y * height + _topBorder->OffsetMin().Y};
    constexpr float tooLittle = 0.01f;  // units; nobody sees such a move
    if (_edges && std::abs(edges.X - _edges->X) < tooLittle && std::abs(edges.Y - _edges->Y) < tooLittle) {
        return;
    }
    _edges = edges;
    own.Pos.Y = (edges.X + edges.Y) / 2 - own.Anchors.Min.Y * height;
}

// ---- The same as another

void DailyChallengeRectDuplication::Fields(engine::Visitor& visit) {
    VISIT(_currentRect, _targetRect);
}

void DailyChallengeRectDuplication::Copy() {
    if (!_currentRect || !_targetRect) return;
    _targetRect->Pivot = _currentRect->Pivot;
    _targetRect->Anchors = _currentRect->Anchors;
    _targetRect->Pos = _currentRect->Pos;
    _targetRect->SizeDelta = _currentRect->SizeDelta;
}

}  // namespace ui
