#include "screens/rewarded/RewardedMask.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <utility>

namespace screens {

using engine::Box;
using engine::Vec2;

namespace {

/// Fills the area between a square corner of the hole and the hole's round edge. `signs` is the direction
/// from the corner into the hole.
void AddCorner(engine::MeshBuilder& mesh, engine::Color color, Vec2 corner, Vec2 signs, float radius) {
    constexpr int steps = 12;
    const std::uint32_t tip = mesh.AddVertex(corner, color, {});
    for (int i = 0; i <= steps; ++i) {
        const float angle = std::numbers::pi_v<float> / 2 * static_cast<float>(i) / steps;
        const Vec2 inwards{1 - std::cos(angle), 1 - std::sin(angle)};
        const std::uint32_t next = mesh.AddVertex(
            corner + Vec2{signs.X * inwards.X * radius, signs.Y * inwards.Y * radius}, color, {});
        if (i > 0) mesh.AddTriangle(tip, next - 1, next);
    }
}

}  // namespace

void RewardedMask::OnLate(float) {
    Box hole;
    if (const auto* target = _target.Get()) {
        const auto corners = target->WorldCorners();
        const Vec2 a = GetNode().ToLocal(corners[0]), b = GetNode().ToLocal(corners[2]);
        hole = Box::FromMinMax(
            {std::min(a.X, b.X), std::min(a.Y, b.Y)}, {std::max(a.X, b.X), std::max(a.Y, b.Y)});
    }
    if (std::exchange(_hole, hole) != hole) MarkGraphic();
}

void RewardedMask::Modify(engine::MeshBuilder& mesh) {
    if (_hole.Width <= 0 || mesh.Vertices.empty()) return;
    const engine::Color color = mesh.Vertices.front().Color;
    const Box all = engine::RectOf(GetNode()).Box();
    const Vec2 min = all.Min(), max = all.Max(), from = _hole.Min(), to = _hole.Max();
    mesh.Clear();
    for (const Box& part : {Box::FromMinMax({min.X, to.Y}, max),
             Box::FromMinMax(min, {max.X, from.Y}),
             Box::FromMinMax({min.X, from.Y}, {from.X, to.Y}),
             Box::FromMinMax({to.X, from.Y}, {max.X, to.Y})}) {
        mesh.AddBox(part, color, {});
    }
    constexpr float usualRadius = 16;
    const float radius = std::min({usualRadius, _hole.Width / 2, _hole.Height / 2});
    AddCorner(mesh, color, from, {1, 1}, radius);
    AddCorner(mesh, color, to, {-1, -1}, radius);
    AddCorner(mesh, color, {from.X, to.Y}, {1, -1}, radius);
    AddCorner(mesh, color, {to.X, from.Y}, {-1, 1}, radius);
}

}  // namespace screens
