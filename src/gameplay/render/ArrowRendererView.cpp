#include "gameplay/render/ArrowRendererView.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace gameplay {

using engine::Vec2;

namespace {

constexpr float quarter = engine::Pi / 2;

Vec2 Right(Vec2 direction) {
    return {direction.Y, -direction.X};
}

Vec2 Normal(Vec2 v) {
    const float length = v.Length();
    return length > 1e-5f ? v / length : Vec2{};
}

// The triangle's corners, each rounded by an arc that touches both its edges.
std::vector<Vec2> Rounded(const std::array<Vec2, 3>& corners, float wanted, int steps) {
    std::vector<Vec2> outline;
    for (std::size_t i = 0; i < 3; ++i) {
        const Vec2 corner = corners[i], toPrevious = corners[(i + 2) % 3] - corner,
                   toNext = corners[(i + 1) % 3] - corner;
        const Vec2 a = Normal(toPrevious), b = Normal(toNext);
        const float half = std::acos(std::clamp(a.Dot(b), -1.0f, 1.0f)) / 2;
        const float room = std::min(toPrevious.Length(), toNext.Length()) * 0.999f;
        const float radius = std::min(wanted, room * std::tan(half));
        if (radius <= 0) {
            outline.push_back(corner);
            continue;
        }
        const float tangent = radius / std::tan(half);
        const Vec2 center = corner + Normal(a + b) * (radius / std::sin(half));
        const Vec2 from = corner + a * tangent - center, to = corner + b * tangent - center;
        const float start = std::atan2(from.Y, from.X);
        const float sweep = std::remainder(std::atan2(to.Y, to.X) - start, 2 * engine::Pi);
        for (int k = 0; k <= steps; ++k) {
            const float angle = start + sweep * static_cast<float>(k) / static_cast<float>(steps);
            outline.push_back(center + Vec2{std::cos(angle), std::sin(angle)} * radius);
        }
    }
    return outline;
}

}  // namespace

void ArrowRendererView::Fields(ArrowRendererView& self, engine::Visitor& visit) {
    visit("lineWidth", self._lineWidth);
    visit("roundSegments", self._roundSegments);
    visit("headWidth", self._headWidth);
    visit("headLength", self._headLength);
    visit("headOffset", self._headOffset);
    visit("headCornerRadius", self._headCornerRadius);
}

void ArrowRendererView::MakeShapes() {
    const int steps = std::max(1, _roundSegments);
    _cap = Shape::Sector(-quarter, quarter, steps);
    _corner = Shape::Sector(0, quarter, steps);
    const float tip = _headOffset + _headLength;
    _head = Shape::Around(
        Rounded({Vec2{tip, 0}, Vec2{_headOffset, _headWidth / 2}, Vec2{_headOffset, -_headWidth / 2}},
            _headCornerRadius,
            steps));
    for (const auto& arrow : _arrows) arrow->IsDirty = true;
}

float ArrowRendererView::HeadStandOut() const {
    float tip = 0;
    for (const Vec2 corner : _head.Corners) tip = std::max(tip, corner.X);
    return tip;
}

void ArrowRendererView::AddArrow(std::shared_ptr<ArrowModel> model) {
    _arrows.push_back(std::move(model));
}

void ArrowRendererView::OnCreate() {
    MakeShapes();
    Get<engine::MeshView>()->Mesh = _mesh.Mesh();
}

void ArrowRendererView::OnLate(float) {
    if (std::any_of(_arrows.begin(), _arrows.end(), [](const auto& arrow) { return arrow->IsDirty; }))
        Rebuild();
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
    const float half = _lineWidth / 2;
    const std::size_t last = _points.size() - 1;
    Vec2 before;  // the way of the segment before
    for (std::size_t i = 0; i < last; ++i) {
        const Vec2 from = _points[i], to = _points[i + 1];
        Vec2 way = Normal(to - from);
        if (way == Vec2{}) way = before;
        const Vec2 along = way * half, side = Right(way) * half;
        // Inner ends stay back by half a line: that square belongs to the joint.
        const Vec2 start = i == 0 ? from : from + along, end = i == last - 1 ? to : to - along;
        pen.AddQuad(start + side, start - side, end + side, end - side, arrow.Color);
        if (i == 0) {
            pen.Add(_cap, from, -way, half, arrow.Color);
        } else if (before.Dot(way) > 0.999f) {
            pen.AddQuad(from - along + side,
                from - along - side,
                from + along + side,
                from + along - side,
                arrow.Color);
        } else {
            // A quarter disc as wide as the line, around the joint's inner corner.
            const bool isRightTurn = before.X * way.Y - before.Y * way.X <= 0;
            pen.Add(
                _corner, from - before * half + along, isRightTurn ? before : -way, _lineWidth, arrow.Color);
        }
        before = way;
    }
    if (arrow.HeadScale < 1) pen.Add(_cap, _points[last], before, half, arrow.Color);  // while it grows
    if (arrow.HeadScale > 0) pen.Add(_head, _points[last], before, arrow.HeadScale, arrow.Color);
}

}  // namespace gameplay
