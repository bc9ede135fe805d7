#include "gameplay/render/ArrowRendererView.h"

#include <algorithm>
#include <cmath>

namespace gameplay {

using engine::Vec2;

namespace {

Vec2 RightOf(Vec2 direction) {
    return {direction.Y, -direction.X};
}

Vec2 Normal(Vec2 v) {
    const float length = v.Length();
    return length > 1e-5f ? v / length : Vec2{};
}

}  // namespace

void ArrowRendererView::Fields(engine::Visitor& visit) {
    VISIT(_lineWidth, _headWidth, _headLength, _headOffset, _headCornerRadius, _minWinPreviewSize);
}

void ArrowRendererView::MakeShapes() {
    _cap = Shape::Disc({0, -1}, {1, 1});
    _corner = Shape::Disc({0, 0}, {1, 1});
    const float tip = _headOffset + _headLength;
    _head =
        Shape::Triangle({Vec2{tip, 0}, Vec2{_headOffset, _headWidth / 2}, Vec2{_headOffset, -_headWidth / 2}},
            _headCornerRadius);
    for (const auto& arrow : _arrows) arrow->IsDirty = true;
}

float ArrowRendererView::HeadStandOut() const {
    // The tip is rounded by a circle that touches both edges.
    const float half = std::atan2(_headWidth / 2, _headLength);
    return _headOffset + _headLength - _headCornerRadius * (1 / std::sin(half) - 1);
}

void ArrowRendererView::AddArrow(std::shared_ptr<ArrowModel> model) {
    _arrows.push_back(std::move(model));
}

void ArrowRendererView::OnCreate() {
    MakeShapes();
    Get<engine::MeshView>()->Mesh = _mesh.Mesh();
}

void ArrowRendererView::OnLate(float) {
    if (std::ranges::any_of(_arrows, [](const auto& arrow) { return arrow->IsDirty; })) Rebuild();
}

void ArrowRendererView::Rebuild() {
    _mesh.Update(
        _arrows.size(),
        [this](std::size_t i) { return _arrows[i]->IsDirty; },
        [this](std::size_t i, ShapePen& pen) {
            Build(*_arrows[i], pen);
            _arrows[i]->IsDirty = false;
        });
}

void ArrowRendererView::Build(const ArrowModel& arrow, ShapePen& pen) {
    if (arrow.Color.A <= 0 || arrow.Length <= 0) return;
    arrow.Path.Place(arrow.Distance, arrow.Length, _points);
    const std::uint32_t color = arrow.Color.ToBytes();
    const float half = _lineWidth / 2;
    const std::size_t last = _points.size() - 1;
    Vec2 from = _points[0], way = Normal(_points[1] - from);
    pen.Add(_cap, from, -way, half, color);
    for (std::size_t i = 1; i <= last; ++i) {
        const Vec2 to = _points[i], next = i < last ? Normal(_points[i + 1] - to) : Vec2{};
        if (i < last && (next == Vec2{} || way.Dot(next) > 0.999f)) continue;  // the line goes straight on
        // A segment ends half a line's width before a corner, because the corner has a shape of its own.
        pen.AddLine(from, i < last ? to - way * half : to, RightOf(way) * half, half, color);
        if (i == last) break;
        // The corner is a quarter of a disc as wide as the line, around its inner point.
        const bool isRightTurn = way.X * next.Y - way.Y * next.X <= 0;
        pen.Add(_corner, to + (next - way) * half, isRightTurn ? way : -next, _lineWidth, color);
        from = to + next * half;
        way = next;
    }
    if (arrow.HeadScale < 1) pen.Add(_cap, _points[last], way, half, color);  // the arrow is still growing
    if (arrow.HeadScale > 0) pen.Add(_head, _points[last], way, arrow.HeadScale, color);
}

}  // namespace gameplay
